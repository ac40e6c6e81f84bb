namespace Game.LiveOps.Popups;

/// <summary>The vocabulary in which pages speak to the game.</summary>
public static class Messaging
{
    public const string ToolScheme = "popuptool";

    /// <summary>Further schemes whose addresses the game understands.</summary>
    public static IReadOnlyList<string> GameSchemes { get; } = ["yarvo"];

    /// <summary>What the game knows to do: mostly, where to lead.</summary>
    public static IReadOnlyList<string> Places { get; } =
        ["close", "quit", "shop", "events", "home", "blast", "inbox", "inbox_news", "inbox_personal", "inbox_community", "inbox_videos", "good_rating", "bad_rating"];

    /// <summary>The game may know what to do.</summary>
    public static bool IsValidMessage(WebViewMessage message) =>
        message.Path.Length > 0 && (message.Scheme == ToolScheme || GameSchemes.Contains(message.Scheme));

    public static bool IsCloseMessage(WebViewMessage message) => message is { Scheme: ToolScheme, Path: "close" or "quit" };

    public static bool IsLink(WebViewMessage message) => message.Scheme is "http" or "https";
}
