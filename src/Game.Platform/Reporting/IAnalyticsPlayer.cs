namespace Game.Platform.Reporting;

/// <summary>The player to whom analytics events belong, and the events that the account server has switched off.</summary>
public interface IAnalyticsPlayer
{
    /// <summary>The id that other players see; empty until the server has sent the account.</summary>
    string PublicId => "";

    /// <summary>The id of the last login on this device.</summary>
    string StoredId => "";

    bool IsAnalyticsEventBlacklisted(string eventName) => false;
}

/// <summary>The default for programs without accounts.</summary>
[Service<IAnalyticsPlayer>(IsDefault = true)]
public sealed class NoAnalyticsPlayer : IAnalyticsPlayer;
