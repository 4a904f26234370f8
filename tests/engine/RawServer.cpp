/*
 * Runs a small TCP server, with TLS when a context is given, that has no thread of its own:
 * sockets are accepted, read and answered only while Poll runs. Poll first takes in the waiting
 * connections, then passes each one to Serve, which gathers bytes until the headers end and writes
 * the reply once. Whoever waits for an answer must therefore keep calling Poll. Serve returns
 * false to have Poll release the connection.
 */
#include "tests/engine/RawServer.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/tcp.h>
#include <openssl/evp.h>
#include <openssl/sha.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

// Appends the fixed GUID of the WebSocket protocol to the client's key and returns the SHA-1 hash
// in Base64. The 20 bytes of the hash become 28 characters, which fit in text with their closing
// zero. A request without the header gives an empty string.
std::string AcceptKey(const std::string& request) {
  const std::string name = "Sec-WebSocket-Key: ";
  size_t start = request.find(name);
  if (start == request.npos) return {};
  start += name.size();
  std::string key = request.substr(start, request.find('\r', start) - start) +
                    "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
  unsigned char hash[SHA_DIGEST_LENGTH], text[64];
  SHA1(reinterpret_cast<const unsigned char*>(key.data()), key.size(), hash);
  int size = EVP_EncodeBlock(text, hash, sizeof hash);
  return {reinterpret_cast<char*>(text), size_t(size)};
}

}  // namespace

RawServer::RawServer(SSL_CTX* tls) : tls(tls), listener(socket(AF_INET, SOCK_STREAM, 0)) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  bind(listener, reinterpret_cast<sockaddr*>(&address), size);
  // The port was left at 0, so the system chose a free one, which has to be read back.
  getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
  port = ntohs(address.sin_port);
  listen(listener, 128);
  // Lets accept fail at once when nobody is waiting, which ends the loop in Poll.
  fcntl(listener, F_SETFL, O_NONBLOCK);
}

RawServer::~RawServer() {
  for (auto& each : connections) {
    SSL_free(each.tls);
    close(each.socket);
  }
  close(listener);
}

std::string RawServer::Address(const std::string& scheme, const std::string& host) const {
  return scheme + "://" + host + ":" + std::to_string(port) + "/";
}

void RawServer::Send(const std::string& bytes) {
  for (auto& each : connections) Write(each, bytes);
}

void RawServer::Write(Connection& connection, const std::string& bytes) {
  if (bytes.empty()) return;
  if (connection.tls)
    SSL_write(connection.tls, bytes.data(), int(bytes.size()));
  else
    (void)!send(connection.socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
}

void RawServer::Poll() {
  for (int socket; (socket = accept(listener, nullptr, nullptr)) >= 0;) {
    fcntl(socket, F_SETFL, O_NONBLOCK);
    const int noDelay = 1;
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &noDelay, sizeof noDelay);
    connections.push_back({socket, tls ? SSL_new(tls) : nullptr});
    if (tls) SSL_set_fd(connections.back().tls, socket);
  }
  std::erase_if(connections, [&](Connection& each) {
    if (Serve(each)) return false;
    // SSL_free accepts null, so plain connections need no case of their own.
    SSL_free(each.tls);
    close(each.socket);
    return true;
  });
}

bool RawServer::Serve(Connection& connection) {
  // An unfinished handshake is tried again at the next Poll. Once it is done, SSL_accept returns 1
  // straight away.
  if (connection.tls && SSL_accept(connection.tls) != 1) return true;
  char bytes[4096];
  ssize_t size = connection.tls ? SSL_read(connection.tls, bytes, sizeof bytes)
                                : recv(connection.socket, bytes, sizeof bytes, 0);
  if (size == 0) return false;
  if (size > 0) {
    connection.request.append(bytes, size);
    received.append(bytes, size);
  }
  // The headers may arrive in pieces over several polls. After the answer, further bytes are
  // collected but not answered.
  if (connection.answered || connection.request.find("\r\n\r\n") == std::string::npos) return true;
  connection.answered = true;
  std::string answer = reply;
  if (size_t key = answer.find("{accept}"); key != answer.npos) {
    answer.replace(key, 8, AcceptKey(connection.request));
  }
  Write(connection, answer);
  return !hangUp;
}
