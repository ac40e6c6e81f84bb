namespace Game.LiveOps.Popups;

/// <summary>The addresses with which pages send messages to the game.</summary>
public static class Messaging
{
    public const string ToolScheme = "popuptool";

    /// <summary>The schemes that the game handles in addition to <see cref="ToolScheme"/>.</summary>
    public static IReadOnlyList<string> GameSchemes { get; } = ["yarvo"];

    /// <summary>The known paths: mostly screens that the game can open.</summary>
    public static IReadOnlyList<string> Places { get; } =
        ["close", "quit", "shop", "events", "home", "blast", "inbox", "inbox_news", "inbox_personal", "inbox_community", "inbox_videos", "good_rating", "bad_rating"];

    /// <summary>True if the scheme is known. The game may still not know the path.</summary>
    public static bool IsValidMessage(WebViewMessage message) =>
        message.Path.Length > 0 && (message.Scheme == ToolScheme || GameSchemes.Contains(message.Scheme));

    public static bool IsCloseMessage(WebViewMessage message) => message is { Scheme: ToolScheme, Path: "close" or "quit" };

    public static bool IsLink(WebViewMessage message) => message.Scheme is "http" or "https";
}
