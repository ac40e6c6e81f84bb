/*
 * Wraps a stream so that its first byte can be seen before anyone reads it. Peek keeps the byte,
 * the next read that has room returns it alone, and all later reads go straight to the inner
 * stream. Call Peek once, before the first read, since it overwrites the byte it holds.
 */
namespace Backend.Web;

/// <summary>A stream whose first byte can be read in advance, to detect the protocol. Reading the stream then still returns that byte.</summary>
internal sealed class PeekedStream(Stream inner) : Stream
{
    private readonly byte[] _first = new byte[1];
    /// <summary>
    /// 1 while the peeked byte waits to be read, otherwise 0.
    /// </summary>
    private int _count;

    public override bool CanRead => true;
    public override bool CanWrite => true;
    public override bool CanSeek => false;
    public override long Length => throw new NotSupportedException();

    public override long Position
    {
        get => throw new NotSupportedException();
        set => throw new NotSupportedException();
    }

    /// <returns>Null if the connection has ended without any data.</returns>
    public async Task<byte?> Peek(CancellationToken cancellation) =>
        (_count = await inner.ReadAsync(_first, cancellation).ConfigureAwait(false)) > 0 ? _first[0] : null;

    public override ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellationToken = default)
    {
        // An empty buffer has no room for the byte, which then stays for the next read.
        if (_count == 0 || buffer.IsEmpty)
            return inner.ReadAsync(buffer, cancellationToken);

        buffer.Span[0] = _first[0];
        _count = 0;
        // Waiting to fill a larger buffer could block for data that the other side has not sent.
        return new ValueTask<int>(1);
    }

    public override ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancellationToken = default) => inner.WriteAsync(buffer, cancellationToken);
    public override Task FlushAsync(CancellationToken cancellationToken) => inner.FlushAsync(cancellationToken);
    /// <summary>
    /// Goes through ReadAsync so that a blocking read gets the peeked byte too.
    /// </summary>
    public override int Read(byte[] buffer, int offset, int count) => ReadAsync(buffer.AsMemory(offset, count)).AsTask().GetAwaiter().GetResult();
    public override void Write(byte[] buffer, int offset, int count) => inner.Write(buffer, offset, count);
    public override void Flush() => inner.Flush();
    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
    public override void SetLength(long value) => throw new NotSupportedException();

    protected override void Dispose(bool disposing)
    {
        // The wrapper owns the inner stream.
        if (disposing)
            inner.Dispose();

        base.Dispose(disposing);
    }
}
