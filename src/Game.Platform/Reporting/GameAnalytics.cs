using System.Globalization;
using Game.Platform.Modules;
using Game.Platform.Samples;
using Game.Platform.Web;
using Google.Protobuf;

namespace Game.Platform.Reporting;

/// <summary>Takes what happens in the game, as records with <see cref="AnalyticsEventAttribute"/>, and tells everybody who listens.</summary>
/// <remarks>Listeners hear an event before the call returns, in the order in which they were added. By default a local file and the crash reports listen.</remarks>
public sealed partial class GameAnalytics : IRuntimeService, IDisposable
{
    [Dependency] private partial IAnalyticsPlayer Player { get; }
    [Dependency] private partial IPublisherClient? Publisher { get; }

    private const string Timestamp = "__timestamp__";

    private readonly Dictionary<Type, AnalyticsShape> _shapes = [];
    private readonly Queue<(string Name, OrderedDictionary<string, object> Parameters)> _recorded = [];
    private readonly Dictionary<string, Guid> _interactions = [];
    private readonly AnalyticsMemory<string> _match = new();
    private readonly AnalyticsFile _file = new();
    private readonly List<IAnalyticsLogger> _loggers;
    private Guid _interaction;
    private bool _isRecording;

    public GameAnalytics()
    {
        _loggers = [_file, new MonitorAnalyticsLogger()];
        if (ModuleData.Load<OstrelData>() is var collector && collector.Exists() && SecureNetworking.IsPrivate(collector.Url))
            _loggers.Add(new OstrelAnalyticsLogger(collector));
    }

    /// <summary>Ties together the events of one visit to a screen; zeros while there is none.</summary>
    public string InteractionId => _interaction.ToString();

    public string MatchId => _match.TryGet("matchId", "UnknownMatchId");
    public string GameMode => _match.TryGet("gameMode", "UnknownGameMode");

    /// <summary>Counters and dates of this player that outlive the program.</summary>
    public PersistentDictionary Counters => new($"Analytics_{Player.StoredId}");

    /// <inheritdoc cref="AnalyticsFile.KeepsRules"/>
    public bool FilesRules
    {
        get => _file.KeepsRules;
        set => _file.KeepsRules = value;
    }

    /// <summary>Nobody knows whether a program in the background comes back; if it does, its match goes on.</summary>
    void IRuntimeService.Attach(Runtime runtime) => runtime.Leaving += () =>
    {
        var goesOn = _isRecording && !runtime.IsQuitting;
        StopRecordingAndSendEvents();
        _isRecording = goesOn;
    };

    public void Dispose() => _loggers.OfType<IDisposable>().ToList().ForEach(static logger => logger.Dispose());

    /// <summary>Sends a record as the event that its attribute names.</summary>
    public void Send(object record)
    {
        var type = record.GetType();
        if (!_shapes.TryGetValue(type, out var shape))
            _shapes[type] = shape = new AnalyticsShape(type);

        var kind = shape.Event ?? throw new ArgumentException($"{type} is only a part of events.", nameof(record));
        var parameters = new OrderedDictionary<string, object>();
        shape.Read(record, parameters);
        if (kind.IsTechnical)
            Tell(kind.Name, parameters);
        else
            Send(kind.Name, parameters);
    }

    /// <summary>Sends a message as the event of its full name, with the fields that say something, and nothing else.</summary>
    public void Send(IMessage message) => SendEvent(message.Descriptor.FullName, MessageParameters.Read(message));

    /// <summary>Sends a technical event whose name or keys nobody knows beforehand.</summary>
    public void SendEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool oneTime = false)
    {
        // Listeners come and go while they hear of an event.
        foreach (var logger in _loggers.ToArray())
            Guard.Run(() => logger.LogEvent(eventId, parameters, oneTime));
    }

    /// <summary>Lets someone hear all events from now on; of each class only one can.</summary>
    public void AddLogger(IAnalyticsLogger logger)
    {
        if (!_loggers.Exists(known => known.GetType() == logger.GetType()))
            _loggers.Add(logger);
    }

    public void RemoveLogger(IAnalyticsLogger logger) => _loggers.Remove(logger);

    /// <summary>Holds events back, so that nobody has work with them while a match runs.</summary>
    public void StartRecording() => _isRecording = true;

    /// <summary>Sends what was held back, each event with the second in which it happened.</summary>
    public void StopRecordingAndSendEvents()
    {
        if (!_isRecording)
            return;

        _isRecording = false;
        for (var left = _recorded.Count; left > 0 && _recorded.TryDequeue(out var held); left--)
            Send(held.Name, held.Parameters);
    }

    public void StartInteraction() => _interaction = Guid.NewGuid();

    public void StartInteractionIfNeeded()
    {
        if (_interaction == Guid.Empty)
            StartInteraction();
    }

    public void StopInteraction() => _interaction = Guid.Empty;

    /// <summary>Starts one that goes on beside the others, such as a visit to the shop.</summary>
    public void StartInteraction(string name) => _interactions[name] = Guid.NewGuid();

    public void StopInteraction(string name) => _interactions.Remove(name);

    public string GetInteractionId(string name) => _interactions.GetValueOrDefault(name).ToString();

    /// <summary>Notes which match the next events belong to; what is not given stays.</summary>
    public void SetMatchMemory(string? matchId, string? gameMode)
    {
        _match.Set("matchId", matchId);
        _match.Set("gameMode", gameMode);
    }

    private void Send(string name, OrderedDictionary<string, object> parameters)
    {
        if (Player.IsAnalyticsEventBlacklisted(name))
            return;

        parameters["publicId"] = Player.PublicId;
        parameters["corvixId"] = Publisher?.UserId ?? "";
        parameters["sdkChannel"] = Publisher?.SdkChannel ?? "";
        parameters["subSdkChannel"] = Publisher?.SubSdkChannel ?? "";
        if (_isRecording)
        {
            parameters.TryAdd(Timestamp, new DateTimeOffset(Runtime.Current.Time.UtcNow).ToUnixTimeSeconds());
            _recorded.Enqueue((name, parameters));
        }
        else
        {
            Tell(name, parameters);
        }
    }

    private void Tell(string name, OrderedDictionary<string, object> parameters)
    {
        var texts = new OrderedDictionary<string, string>(parameters.Count);
        foreach (var (key, value) in parameters)
            texts.Add(key, Convert.ToString(value, CultureInfo.InvariantCulture) ?? "");

        SendEvent(name, texts);
    }
}
