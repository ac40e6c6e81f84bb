namespace Engine;

/// <summary>Shows web pages outside of the program.</summary>
public interface ISystemBrowser
{
    /// <returns>False when there is none.</returns>
    bool Open(Uri address);
}

/// <summary>Opens web pages in the player's own browser.</summary>
public static partial class WebPage
{
    [Dependency] private static partial ISystemBrowser? SystemBrowser { get; }

    /// <summary>Opens an http or https address, and never anything else: other addresses could start programs.</summary>
    /// <returns>Whether a browser has it now.</returns>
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
