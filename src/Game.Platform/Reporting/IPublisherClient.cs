namespace Game.Platform.Reporting;

/// <summary>The publisher's client; nothing is reported to anyone before it is ready.</summary>
public interface IPublisherClient
{
    bool Initialized { get; }

    /// <summary>The player's id with the publisher; empty without one.</summary>
    string UserId => "";

    /// <summary>The shop or page that this program came from.</summary>
    string SdkChannel => "";

    string SubSdkChannel => "";
}
