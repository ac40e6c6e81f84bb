namespace Engine;

/// <summary>Opens web pages in the system's browser.</summary>
public interface ISystemBrowser
{
    /// <returns>False when there is no browser.</returns>
    bool Open(Uri address);
}

/// <summary>Opens web pages in the player's own browser.</summary>
public static partial class WebPage
{
    [Dependency] private static partial ISystemBrowser? SystemBrowser { get; }

    /// <summary>Opens an http or https address. All others are refused, because they could start programs.</summary>
    /// <returns>Whether the browser has received the address.</returns>
    public static bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || (page.Scheme != Uri.UriSchemeHttp && page.Scheme != Uri.UriSchemeHttps))
        {
            Log.Warning($"\"{address}\" is no web page.");
            return false;
        }

        return SystemBrowser?.Open(page) == true;
    }
}
