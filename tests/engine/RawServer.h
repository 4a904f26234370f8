#pragma once

#include <openssl/ssl.h>

#include <string>
#include <vector>

// Answers every request on a free port of this machine with the bytes a test gives it, good or bad.
class RawServer {
 public:
  std::string reply;     // "{accept}" becomes the answer to a WebSocket key
  bool hangUp = false;   // after the reply
  std::string received;  // by all connections

  explicit RawServer(SSL_CTX* tls = nullptr);
  ~RawServer();
  std::string Address(const std::string& scheme, const std::string& host = "127.0.0.1") const;
  void Send(const std::string& bytes);  // on every connection
  void Poll();

 private:
  struct Connection {
    int socket;
    SSL* tls;
    std::string request = {};
    bool answered = false;
  };
  bool Serve(Connection& connection);  // false when it has ended
  void Write(Connection& connection, const std::string& bytes);

  SSL_CTX* tls;
  int listener, port;
  std::vector<Connection> connections;
};
