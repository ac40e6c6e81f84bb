using System.Web;

namespace Game.LiveOps.Popups;

/// <summary>The message of a tap in a page: an address such as "popuptool://shop?tab=gold".</summary>
/// <param name="Address">The whole address as written in the page.</param>
/// <param name="Path">The host and path.</param>
/// <param name="Args">The decoded arguments in their original order.</param>
public sealed record WebViewMessage(string Address, string Scheme, string Path, IReadOnlyDictionary<string, string> Args)
{
    /// <summary>Parses an address. Returns an empty message if it is invalid.</summary>
    public static WebViewMessage Parse(string address)
    {
        var arguments = new OrderedDictionary<string, string>();
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri))
            return new WebViewMessage(address, "", "", arguments);

        var query = HttpUtility.ParseQueryString(uri.Query);
        foreach (var key in query.AllKeys)
            arguments[key ?? ""] = query[key] ?? "";

        return new WebViewMessage(address, uri.Scheme, FindPath(address), arguments);
    }

    /// <summary>The path exactly as written. <see cref="Uri"/> would change the first part, as it takes it for a host name.</summary>
    private static string FindPath(string address)
    {
        var start = address.IndexOf("://", StringComparison.Ordinal) + 3;
        if (start < 3)
            return "";

        var end = address.AsSpan(start).IndexOfAny('?', '#');
        var path = end < 0 ? address[start..] : address.Substring(start, end);
        return path.IndexOf('/') == path.Length - 1 && !address.EndsWith('/') ? path.TrimEnd('/') : path;
    }
}
