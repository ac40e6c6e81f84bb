using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Threading.Channels;
using Google.Protobuf;
using Protos;

namespace Game.Account.Connection;

/// <summary>Sends and receives frames over a stream, each with its length in four bytes before it.</summary>
/// <remarks>
/// Only one caller receives at a time. Any thread may send, and sending never waits. A server with thousands of players has thousands of pending
/// reads, so their memory is pooled: young objects that survive cost the garbage collector most.
/// </remarks>
public sealed class FrameStream : IAsyncDisposable
{
    /// <summary>The longest frame that a client may send, in bytes. Longer arrays go to
    /// the large object heap and would make a server collect all its memory.</summary>
    public const int LongestFromClient = 1 << 16;

    /// <summary>The longest frame that a server may send, in bytes.</summary>
    public const int LongestFromServer = 1 << 23;

    private const int LengthBytes = 4;
    private const int InitialBufferBytes = 1 << 12;

    private const int MaxUnsentBytesToGoOn = 1 << 18;
    private const int PauseMilliseconds = 50;

    /// <summary>The limit for unsent data in bytes. Above it, the other side counts as dead and the connection is closed.</summary>
    private const int MaxUnsentBytes = 2 * LongestFromServer;

    /// <summary>The limit for unsent pushes alone, in bytes. It is lower, since other players can cause pushes.</summary>
    private const int MaxUnsentPushBytes = 1 << 20;

    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(5);

    private readonly byte[] _head = new byte[LengthBytes];
    private readonly Channel<(byte[] Bytes, bool IsPush)> _outgoing = Channel.CreateUnbounded<(byte[], bool)>(new UnboundedChannelOptions { SingleReader = true });
    private readonly Stream _stream;
    private readonly int _longest;
    private readonly Task _writing;
    private long _unsent;
    private long _unsentPushes;

    /// <param name="longest">The longest accepted frame, in bytes.</param>
    public FrameStream(Stream stream, int longest)
    {
        (_stream, _longest) = (stream, longest);
        _writing = Task.Run(Write);
    }

    /// <summary>Waits for the next frame; null when the connection has ended, for whatever reason.</summary>
    /// <exception cref="InvalidDataException">The frame is damaged or too long. The connection is unusable afterwards.</exception>
    [AsyncMethodBuilder(typeof(PoolingAsyncValueTaskMethodBuilder<>))]
    public async ValueTask<ConnectionFrame?> Receive(CancellationToken cancellation = default)
    {
        if (!await Read(_head, cancellation).ConfigureAwait(false))
            return null;

        var length = BinaryPrimitives.ReadUInt32BigEndian(_head);
        if (length > _longest)
            throw new InvalidDataException($"A frame of {length} bytes is too long.");

        if (await Read((int)length, cancellation).ConfigureAwait(false) is not { } frame)
            return null;

        try
        {
            return ConnectionFrame.Parser.ParseFrom(frame);
        }
        catch (InvalidProtocolBufferException exception)
        {
            throw new InvalidDataException("A frame is damaged.", exception);
        }
    }

    public void Send(ConnectionFrame frame)
    {
        var size = frame.CalculateSize();
        var bytes = new byte[LengthBytes + size];
        BinaryPrimitives.WriteUInt32BigEndian(bytes, (uint)size);
        frame.WriteTo(bytes.AsSpan(LengthBytes));
        var isPush = frame.Push != null;
        if (Interlocked.Add(ref _unsent, bytes.Length) > MaxUnsentBytes || (isPush && Interlocked.Add(ref _unsentPushes, bytes.Length) > MaxUnsentPushBytes))
            _stream.Dispose();
        else
            _outgoing.Writer.TryWrite((bytes, isPush));
    }

    /// <summary>Waits until the other side has read most of the data sent to it.</summary>
    public async Task WaitUntilHeard(CancellationToken cancellation)
    {
        while (Interlocked.Read(ref _unsent) > MaxUnsentBytesToGoOn)
            await Task.Delay(PauseMilliseconds, cancellation).ConfigureAwait(false);
    }

    /// <summary>Closes the connection after sending all data.</summary>
    public async ValueTask DisposeAsync()
    {
        _outgoing.Writer.TryComplete();
        await Task.WhenAny(_writing, Task.Delay(LongestFarewell)).ConfigureAwait(false);
        await _stream.DisposeAsync().ConfigureAwait(false);
    }

    /// <remarks>Memory is allocated as data arrives, not for the length that the frame claims.</remarks>
    private async ValueTask<byte[]?> Read(int length, CancellationToken cancellation)
    {
        var (bytes, count) = (new byte[Math.Min(length, InitialBufferBytes)], 0);
        while (await Read(bytes.AsMemory(count), cancellation).ConfigureAwait(false))
        {
            if (bytes.Length == length)
                return bytes;

            count = bytes.Length;
            Array.Resize(ref bytes, Math.Min(length, 2 * count));
        }

        return null;
    }

    /// <summary>Fills the whole buffer; false if the connection has ended.</summary>
    [AsyncMethodBuilder(typeof(PoolingAsyncValueTaskMethodBuilder<>))]
    private async ValueTask<bool> Read(Memory<byte> bytes, CancellationToken cancellation)
    {
        try
        {
            await _stream.ReadExactlyAsync(bytes, cancellation).ConfigureAwait(false);
            return true;
        }
        catch (Exception exception) when (exception is IOException or ObjectDisposedException)
        {
            return false;
        }
    }

    private async Task Write()
    {
        try
        {
            await foreach (var (frame, isPush) in _outgoing.Reader.ReadAllAsync().ConfigureAwait(false))
            {
                await _stream.WriteAsync(frame).ConfigureAwait(false);
                Interlocked.Add(ref _unsent, -frame.Length);
                if (isPush)
                    Interlocked.Add(ref _unsentPushes, -frame.Length);
            }

            await _stream.FlushAsync().ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is IOException or ObjectDisposedException)
        {
            // The connection is closed, which the receiving side detects.
        }
    }
}
