/*
 * Connects two streams in memory through a pair of channels, one for each direction. A write
 * queues a copy of its bytes for the other end, and a read takes them out in order, keeping what
 * did not fit for the next read. Disposing either end completes both channels, which ends the
 * connection for both sides.
 */
using System.Threading.Channels;

namespace Game.Account.Connection;

/// <summary>One end of an in-process connection. It reads the data that the other end writes.</summary>
public sealed class DuplexStream : Stream
{
    private readonly Channel<byte[]> _incoming;
    private readonly Channel<byte[]> _outgoing;
    /// <summary>
    /// The unread part of the last chunk. It is not synchronized, so only one read may run at a
    /// time.
    /// </summary>
    private ReadOnlyMemory<byte> _rest;

    private DuplexStream(Channel<byte[]> incoming, Channel<byte[]> outgoing) => (_incoming, _outgoing) = (incoming, outgoing);

    public override bool CanRead => true;
    public override bool CanWrite => true;
    public override bool CanSeek => false;
    public override long Length => throw new NotSupportedException();

    public override long Position
    {
        get => throw new NotSupportedException();
        set => throw new NotSupportedException();
    }

    public static (Stream Client, Stream Server) CreatePair()
    {
        var (up, down) = (Channel.CreateUnbounded<byte[]>(), Channel.CreateUnbounded<byte[]>());
        // The channels are crossed: what the client writes to "up" is what the server reads.
        return (new DuplexStream(down, up), new DuplexStream(up, down));
    }

    public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellationToken = default)
    {
        // Loops because an empty write queues an empty chunk, and returning 0 for it would signal
        // the end of the stream.
        while (_rest.IsEmpty)
        {
            if (!await _incoming.Reader.WaitToReadAsync(cancellationToken).ConfigureAwait(false))
                return 0;

            if (_incoming.Reader.TryRead(out var next))
                _rest = next;
        }

        // A chunk of 10 bytes read with a buffer of 4 gives 4, 4 and then 2 bytes.
        var count = Math.Min(buffer.Length, _rest.Length);
        _rest[..count].CopyTo(buffer);
        _rest = _rest[count..];
        return count;
    }

    /// <summary>
    /// Copies because the caller may reuse its buffer. The channel is unbounded, so TryWrite fails
    /// only once it is completed.
    /// </summary>
    public override ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancellationToken = default) =>
        _outgoing.Writer.TryWrite(buffer.ToArray()) ? default : throw new IOException("The connection has ended.");

    public override int Read(byte[] buffer, int offset, int count) => ReadAsync(buffer.AsMemory(offset, count)).AsTask().GetAwaiter().GetResult();
    public override void Write(byte[] buffer, int offset, int count) => WriteAsync(buffer.AsMemory(offset, count)).GetAwaiter().GetResult();
    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
    public override void SetLength(long value) => throw new NotSupportedException();

    public override void Flush()
    {
    }

    protected override void Dispose(bool disposing)
    {
        // Chunks already queued stay readable. TryComplete tolerates the second end being disposed
        // too.
        _incoming.Writer.TryComplete();
        _outgoing.Writer.TryComplete();
        base.Dispose(disposing);
    }
}
