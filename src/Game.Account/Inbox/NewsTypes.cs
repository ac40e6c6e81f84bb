namespace Game.Account.Inbox;

/// <summary>The types of messages on each page of the inbox.</summary>
public static class NewsTypes
{
    public static readonly IReadOnlyList<string> Personal = ["claim:resource", "claim:message"];
    public static readonly IReadOnlyList<string> Community = ["community:resource", "community:message", "Community"];
    public static readonly IReadOnlyList<string> Videos = ["video:resource", "video:message", "Video"];

    /// <summary>The name of the page for all other types.</summary>
    public const string News = "news";

    public static IEnumerable<string> All => [News, .. Personal, .. Community, .. Videos];
}
