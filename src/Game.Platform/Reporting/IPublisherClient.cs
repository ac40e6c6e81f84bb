namespace Game.Platform.Reporting;

/// <summary>The publisher's client. No reports are sent before it is ready.</summary>
public interface IPublisherClient
{
    bool Initialized { get; }

    /// <summary>The player's id with the publisher; empty without one.</summary>
    string UserId => "";

    /// <summary>The shop or page from which this program was installed.</summary>
    string SdkChannel => "";

    string SubSdkChannel => "";
}
