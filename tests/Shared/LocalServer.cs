using System.Net;
using System.Text;

namespace Game.Testing;

/// <summary>A local web server with prepared answers and files. It can simulate bad transfers.</summary>
internal sealed class LocalServer : IDisposable
{
    private readonly HttpListener _listener = new();

    public LocalServer()
    {
        _listener.Prefixes.Add(Address + "/");
        _listener.Start();
        Task.Run(Serve).Forget();
    }

    public string Address { get; } = $"http://127.0.0.1:{FreePort.Find()}";

    /// <summary>The answers by path. Other paths are files, or not found.</summary>
    public Dictionary<string, string> Answers { get; } = [];

    public string Folder { get; set; } = "";

    /// <summary>Supports range requests.</summary>
    public bool KnowsParts { get; set; } = true;

    /// <summary>
    /// Transfers that fail: the next file whose name contains the text stops after the given number of bytes, or continues with wrong bytes.
    /// </summary>
    public Queue<(string Name, int Bytes, bool IsDamage)> Faults { get; } = [];

    public List<string> Asked { get; } = [];

    /// <summary>The contents of the requests.</summary>
    public List<string> Received { get; } = [];

    /// <summary>The number of answers that were not sent again, because the client had them already.</summary>
    public int Unchanged { get; private set; }

    public void Dispose() => _listener.Close();

    private async Task Serve()
    {
        while (_listener.IsListening)
        {
            try
            {
                Answer(await _listener.GetContextAsync());
            }
            catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException or IOException)
            {
                if (!_listener.IsListening)
                    return;
            }
        }
    }

    private void Answer(HttpListenerContext context)
    {
        var path = context.Request.Url!.AbsolutePath;
        if (context.Request.HasEntityBody)
            Received.Add(new StreamReader(context.Request.InputStream).ReadToEnd());

        var from = !KnowsParts ? 0 : int.Parse(context.Request.Headers["Range"]?["bytes=".Length..^1] ?? "0");
        Asked.Add(context.Request.RawUrl! + (from > 0 ? $" from {from}" : ""));
        var file = Path.Combine(Folder, path[1..]);
        if (Folder.Length > 0 && File.Exists(file))
        {
            Send(context.Response, path, File.ReadAllBytes(file), from);
            return;
        }

        var isKnown = Answers.TryGetValue(path, out var answer);
        var tag = $"\"{answer?.GetHashCode():x}\"";
        var isUnchanged = isKnown && context.Request.Headers["If-None-Match"] == tag;
        context.Response.StatusCode = isUnchanged ? 304 : isKnown ? 200 : 404;
        if (isUnchanged)
            Unchanged++;
        else if (isKnown)
            context.Response.Headers["ETag"] = tag;

        context.Response.Close(isUnchanged ? [] : Encoding.UTF8.GetBytes(answer ?? ""), willBlock: false);
    }

    private void Send(HttpListenerResponse response, string path, byte[] content, int from)
    {
        if (from > 0)
        {
            response.StatusCode = 206;
            response.Headers["Content-Range"] = $"bytes {from}-{content.Length - 1}/{content.Length}";
        }

        response.ContentLength64 = content.Length - from;
        if (!Faults.TryPeek(out var fault) || !path.Contains(fault.Name, StringComparison.Ordinal))
        {
            response.Close(content[from..], willBlock: true);
            return;
        }

        Faults.Dequeue();
        if (fault.IsDamage)
        {
            content[fault.Bytes]++;
            response.Close(content[from..], willBlock: true);
            return;
        }

        response.OutputStream.Write(content, from, fault.Bytes);
        response.OutputStream.Flush();
        response.Abort();
    }
}
