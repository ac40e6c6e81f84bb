namespace Game.Platform.Reporting;

/// <summary>The publisher's client; nothing is reported to anyone before it is ready.</summary>
public interface IPublisherClient
{
    bool Initialized { get; }
}
