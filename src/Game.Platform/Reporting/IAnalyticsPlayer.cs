namespace Game.Platform.Reporting;

/// <summary>Tells analytics whose events it takes, and which of them the account's server does not want.</summary>
public interface IAnalyticsPlayer
{
    /// <summary>Empty until the server has told the account.</summary>
    string PublicId => "";

    /// <summary>The id with which this device logged in last.</summary>
    string StoredId => "";

    bool IsAnalyticsEventBlacklisted(string eventName) => false;
}

/// <summary>Stands for the player in programs without accounts.</summary>
[Service<IAnalyticsPlayer>(IsDefault = true)]
public sealed class NoAnalyticsPlayer : IAnalyticsPlayer;
