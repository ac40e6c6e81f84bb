namespace Game.LiveOps.Pages;

/// <summary>An in-memory HTTP cache for the files of pages. For known files, it only asks the server whether they have changed (ETag).</summary>
internal sealed class PageMemory
{
    private const int NotModified = 304;
    private const long MostBytes = 32 << 20;

    private readonly OrderedDictionary<string, (string Tag, byte[] Body)> _files = [];
    private long _bytes;

    /// <returns>The content at the request's address; null if it cannot be loaded.</returns>
    public async Task<byte[]?> Read(WebRequest request)
    {
        var isKnown = _files.TryGetValue(request.Address, out var known);
        if (isKnown)
            _ = request.WithHeader("If-None-Match", known.Tag);

        var answer = await request.Send();
        if (isKnown && answer.Status == NotModified)
            return known.Body;

        if (answer.Result != WebResult.Success)
            return null;

        Forget(request.Address);
        if (answer.AnswerHeaders.TryGetValue("ETag", out var tag))
            Keep(request.Address, tag, answer.Body);

        return answer.Body;
    }

    private void Keep(string address, string tag, byte[] body)
    {
        _files.Add(address, (tag, body));
        _bytes += body.Length;
        while (_bytes > MostBytes)
            Forget(_files.GetAt(0).Key);
    }

    private void Forget(string address)
    {
        if (_files.Remove(address, out var file))
            _bytes -= file.Body.Length;
    }
}
