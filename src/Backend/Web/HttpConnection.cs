using System.Buffers;
using System.IO.Pipelines;
using System.Text;
using Backend.Hosting;
using Game.Account.Routes;

namespace Backend.Web;

/// <summary>Answers the HTTP/1.1 requests of one connection, one after the other.</summary>
/// <remarks>The platform's own server would need a port of its own, and a runtime that players'
/// machines lack. Here all protocols share a port, and the first byte tells them apart.</remarks>
/// <param name="isPrivate">True if the connection is encrypted or stays on this machine.</param>
internal sealed class HttpConnection(World world, Stream stream, bool isPrivate, Caller caller)
{
    private const int LongestHead = 1 << 13;
    private const int MostDiscarded = 1 << 20;
    private const int SlowestBytesPerSecond = 1 << 12;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(15);
    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(2);

    /// <summary>Ends the connection when the present step takes too long. Each step's timeout allows for a slow network.</summary>
    private readonly CancellationTokenSource _limit = caller.Ending;

    private readonly PipeReader _reader = PipeReader.Create(stream, new StreamPipeReaderOptions(leaveOpen: true));

    public static bool IsFirstByte(byte first) => first is >= (byte)'A' and <= (byte)'Z';

    public async Task Serve()
    {
        try
        {
            Grant(0);
            do
                await caller.TakeTurn().ConfigureAwait(false);
            while (await ServeOne().ConfigureAwait(false));
        }
        catch (Exception exception) when (exception is IOException or OperationCanceledException or ObjectDisposedException)
        {
            // The client was too slow or has disconnected.
        }
    }

    /// <returns>False if the connection has to be closed.</returns>
    private async Task<bool> ServeOne()
    {
        HttpCall? call = null;
        HttpAnswer answer;
        try
        {
            if (await ReadHead().ConfigureAwait(false) is not { } head)
                return false;

            // The request may have come at the end of a pause, of which too little is left for the answer.
            Grant(0);
            call = HttpHead.Read(head, isPrivate);
            answer = await Answer(call).ConfigureAwait(false);
        }
        catch (HttpRefusal refusal)
        {
            // The end of a malformed request is unknown, so no further one can be read.
            await Write(HttpAnswer.Refuse(refusal.Status, refusal.Message), call, isLast: true).ConfigureAwait(false);
            await Discard().ConfigureAwait(false);
            return false;
        }

        await Write(answer, call, call.IsLast).ConfigureAwait(false);
        _limit.CancelAfter(world.Options.Limits.LongestPause);
        return !call.IsLast;
    }

    /// <summary>Restarts the timeout, with enough time for a number of bytes.</summary>
    private void Grant(int bytes) => _limit.CancelAfter(Patience + TimeSpan.FromSeconds(bytes / SlowestBytesPerSecond));

    private async Task<string?> ReadHead()
    {
        while (true)
        {
            var read = await _reader.ReadAsync(_limit.Token).ConfigureAwait(false);
            if (FindEnd(read.Buffer) is { } end)
            {
                var head = Encoding.Latin1.GetString(read.Buffer.Slice(0, end));
                _reader.AdvanceTo(read.Buffer.GetPosition(4, end));
                return head;
            }

            if (read.Buffer.Length > LongestHead)
                throw new HttpRefusal(431, "The head is too long.");

            if (read.IsCompleted)
                return null;

            _reader.AdvanceTo(read.Buffer.Start, read.Buffer.End);
        }
    }

    private static SequencePosition? FindEnd(ReadOnlySequence<byte> buffer) =>
        new SequenceReader<byte>(buffer).TryReadTo(out ReadOnlySequence<byte> head, "\r\n\r\n"u8) ? head.End : null;

    private async Task<HttpAnswer> Answer(HttpCall call)
    {
        var (route, methods) = (world.Options.HttpRoutes).Find(call.Method, call.Path);
        var length = HttpHead.FindLength(call);
        if (route == null)
        {
            var (status, reason) = methods.Length == 0 ? (404, "") : (405, string.Join(", ", methods));
            return length == 0 ? HttpAnswer.Refuse(status, reason) : throw new HttpRefusal(status, reason);
        }

        if (length > route.Says.MostBytes)
            throw new HttpRefusal(413, "The body is too long.");

        call.Body = await ReadBody(call, length).ConfigureAwait(false);

        await caller.Searches.WaitAsync(_limit.Token).ConfigureAwait(false);
        try
        {
            return await route.Answer(call, world, caller.Origin).ConfigureAwait(false);
        }
        catch (RequestException refusal)
        {
            return HttpAnswer.Refuse(refusal);
        }
        catch (Exception exception)
        {
            world.Options.Report($"{call.Method} {route.Says.Path}", exception);
            return HttpAnswer.Refuse(500);
        }
        finally
        {
            caller.Searches.Release();
        }
    }

    /// <remarks>Memory is allocated as data arrives, not for the length that the header claims.</remarks>
    private async Task<byte[]> ReadBody(HttpCall call, int length)
    {
        if (length == 0)
            return [];

        Grant(length);
        if (call.Headers.ContainsKey("Expect"))
            await stream.WriteAsync("HTTP/1.1 100 Continue\r\n\r\n"u8.ToArray(), _limit.Token).ConfigureAwait(false);

        var read = await _reader.ReadAtLeastAsync(length, _limit.Token).ConfigureAwait(false);
        if (read.Buffer.Length < length)
            throw new EndOfStreamException();

        var body = read.Buffer.Slice(0, length);
        var bytes = body.ToArray();
        _reader.AdvanceTo(body.End);
        return bytes;
    }

    private async Task Write(HttpAnswer answer, HttpCall? call, bool isLast)
    {
        // The client may already have this version (ETag).
        var tag = call?.Method == "GET" && answer.Status == 200 ? answer.Tag ?? answer.MakeTag() : null;
        if (tag != null && call!.Headers.GetValueOrDefault("If-None-Match")?.Contains(tag, StringComparison.Ordinal) == true)
            answer = answer with { Status = 304, Body = default };

        Grant(answer.Body.Length);
        await stream.WriteAsync(HttpHead.Write(answer, tag, isLast), _limit.Token).ConfigureAwait(false);
        await stream.WriteAsync(answer.Body, _limit.Token).ConfigureAwait(false);
        await stream.FlushAsync(_limit.Token).ConfigureAwait(false);
    }

    /// <summary>Reads the rest of a refused request. Otherwise some systems drop the answer when the connection closes with unread data.</summary>
    private async Task Discard()
    {
        _limit.CancelAfter(LongestFarewell);
        var bytes = new byte[LongestHead];
        for (var count = 0; count < MostDiscarded;)
        {
            var more = await stream.ReadAsync(bytes, _limit.Token).ConfigureAwait(false);
            if (more == 0)
                return;

            count += more;
        }
    }
}
