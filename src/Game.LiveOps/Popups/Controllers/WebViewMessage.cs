using System.Web;

namespace Game.LiveOps.Popups;

/// <summary>What a tap in a page says: an address such as "popuptool://shop?tab=gold".</summary>
/// <param name="Address">The whole of it, as it stands in the page.</param>
/// <param name="Path">Host and path.</param>
/// <param name="Args">The arguments, decoded, in the order of the address.</param>
public sealed record WebViewMessage(string Address, string Scheme, string Path, IReadOnlyDictionary<string, string> Args)
{
    /// <summary>Reads an address; what is none gives a message that says nothing.</summary>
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

    /// <summary>As it is written, since names may begin with it.</summary>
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
