using Game.Platform.Reporting;
using Google.Protobuf;

namespace Game.Platform.Tests.RemoteSettings;

/// <summary>Writes down the events that modules report.</summary>
internal sealed class RecordedAnalytics : IAnalytics
{
    public List<string> Events { get; } = [];

    public string AdId => "ad";
    public string ActivationDate => "";
    public bool IsFirstSession => true;
    public int SessionCount => 1;
    public string FirstInstallId => "install";

    public void Initialize()
    {
    }

    public void SendEvent(string eventId, IReadOnlyDictionary<string, string>? parameters, bool oneTime) =>
        Events.Add($"{eventId} {string.Join(' ', parameters?.Values ?? [])}");

    public void SendEvent(IMessage message, bool oneTime) => Events.Add(message.Descriptor.Name);

    public void LogEvent(string eventId, IReadOnlyDictionary<string, object>? parameters, bool oneTime) =>
        Events.Add($"{eventId} {string.Join(' ', parameters?.Values ?? [])}");

    public void AddLogger(IAnalyticsLogger logger)
    {
    }

    public void RemoveLogger(IAnalyticsLogger logger)
    {
    }
}
