// Exchanges with servers behind WebHttp, known by numbers.
mergeInto(LibraryManager.library, {
  $exchanges: {
    running: {},  // number -> { control, reply once it is there }
    last: 0,
    OUTLIVING: 16384,  // bytes; browsers refuse more than 64 KB from all pages that are gone

    run: async function(exchange, url, options, limit, patience) {
      const reply = exchange.partial = {status: 0, tooLong: false, message: '', chunks: [], size: 0};
      let silence;
      const heard = () => {
        clearTimeout(silence);
        silence = setTimeout(() => exchange.control.abort(), patience * 1000);
      };
      heard();
      try {
        const response = await fetch(url, options);
        reply.status = response.status;
        reply.message = response.statusText;
        const reader = response.body && response.body.getReader();
        for (let part; reader && !(part = await reader.read()).done;) {
          heard();
          reply.size += part.value.length;
          if (reply.size > limit) {
            reply.tooLong = true;
            exchange.control.abort();
            break;
          }
          reply.chunks.push(part.value);
        }
      } catch {
        reply.status = 0;
        reply.message = 'No connection to the server.';  // the browser's own words are not for pupils
      }
      clearTimeout(silence);
      exchange.reply = reply;
    },
  },

  // headers: name, value, name, value ..., each ended by a line break; patience: seconds without a byte
  httpSend__deps: ['$exchanges'],
  httpSend: function(url, method, headers, body, bodySize, limit, patience) {
    const fields = UTF8ToString(headers).split('\n');
    const control = new AbortController();
    const options = {method: UTF8ToString(method), headers: [], signal: control.signal};
    for (let at = 0; at + 1 < fields.length; at += 2) options.headers.push([fields[at], fields[at + 1]]);
    if (bodySize) options.body = HEAPU8.slice(body, body + bodySize);
    // What is on its way when the page is closed still arrives.
    options.keepalive = bodySize > 0 && bodySize <= exchanges.OUTLIVING;
    const exchange = {control};
    exchanges.running[++exchanges.last] = exchange;
    exchanges.run(exchange, UTF8ToString(url), options, limit, patience);
    return exchanges.last;
  },

  httpAbandon: function(number) {
    exchanges.running[number].control.abort();
    delete exchanges.running[number];
  },

  // The length of the body once the reply is there, before that -1. The status, and whether the reply broke the limit,
  // go to the two places.
  httpArrived: function(number, status, tooLong) {
    const reply = exchanges.running[number].reply;
    if (!reply) return -1;
    HEAP32[status >> 2] = reply.status;
    HEAP32[tooLong >> 2] = reply.tooLong;
    return reply.tooLong ? 0 : reply.size;
  },

  // Writes the body to its place and forgets the exchange; gives the message, to be freed by the caller.
  httpTake: function(number, body) {
    const reply = exchanges.running[number].reply;
    delete exchanges.running[number];
    if (!reply.tooLong) {
      for (const chunk of reply.chunks) {
        HEAPU8.set(chunk, body);
        body += chunk.length;
      }
    }
    return allocateUTF8(reply.message);
  },
});
