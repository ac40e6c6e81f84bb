/*
 * Wraps another stream and passes all data through unchanged, so that a test can act at the moment
 * something is sent or received. Only the asynchronous overloads that take memory call the test;
 * the synchronous ones go straight to the inner stream.
 */
namespace Thicket.Tests;

/// <summary>A player's connection to a server, which calls the test before and after each message.</summary>
internal sealed class Wire(Stream inner, Action beforeWriting, Action? afterReading = null, Action? afterWriting = null) : Stream
{
    public override bool CanRead => true;
    public override bool CanWrite => true;
    public override bool CanSeek => false;
    public override long Length => throw new NotSupportedException();

    public override long Position
    {
        get => throw new NotSupportedException();
        set => throw new NotSupportedException();
    }

    public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellationToken = default)
    {
        // The callback runs once the data is in the buffer but before the caller learns of it,
        // also when the length is 0 at the end of the stream.
        var length = await inner.ReadAsync(buffer, cancellationToken).ConfigureAwait(false);
        afterReading?.Invoke();
        return length;
    }

    public override async ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancellationToken = default)
    {
        // Runs before any byte leaves, so an exception thrown here keeps the message from being
        // sent.
        beforeWriting();
        await inner.WriteAsync(buffer, cancellationToken).ConfigureAwait(false);
        afterWriting?.Invoke();
    }

    public override int Read(byte[] buffer, int offset, int count) => inner.Read(buffer, offset, count);
    public override void Write(byte[] buffer, int offset, int count) => inner.Write(buffer, offset, count);
    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
    public override void SetLength(long value) => throw new NotSupportedException();
    public override void Flush() => inner.Flush();

    protected override void Dispose(bool disposing)
    {
        // The wire owns the inner stream and closes it with itself.
        inner.Dispose();
        base.Dispose(disposing);
    }
}
