namespace Game.Account.Inbox;

/// <summary>To which page of the inbox a piece of news belongs, by its type.</summary>
public static class NewsTypes
{
    public static readonly IReadOnlyList<string> Personal = ["claim:resource", "claim:message"];
    public static readonly IReadOnlyList<string> Community = ["community:resource", "community:message", "Community"];
    public static readonly IReadOnlyList<string> Videos = ["video:resource", "video:message", "Video"];

    /// <summary>All others belong to the news themselves, and this is what they are called.</summary>
    public const string News = "news";

    public static IEnumerable<string> All => [News, .. Personal, .. Community, .. Videos];
}
