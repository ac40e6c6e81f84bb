using System.Globalization;
using Game.Platform.Modules;
using Game.Platform.Samples;
using Game.Platform.Web;
using Google.Protobuf;

namespace Game.Platform.Reporting;

/// <summary>Accepts analytics events, as records with <see cref="AnalyticsEventAttribute"/>, and passes them on to all listeners.</summary>
/// <remarks>
/// Listeners are called before the method returns, in the order in which they were added. By default these are a local file and the crash reports.
/// </remarks>
public sealed partial class GameAnalytics : IRuntimeService, IDisposable
{
    [Dependency] private partial IAnalyticsPlayer Player { get; }
    [Dependency] private partial IPublisherClient? Publisher { get; }

    private const string Timestamp = "__timestamp__", PublicId = "publicId", PublisherId = "corvixId", Channel = "sdkChannel", SubChannel = "subSdkChannel";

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

    /// <summary>The keys of the parameters that every event has, and those of a match its time as well.</summary>
    internal static IReadOnlyList<string> CommonKeys { get; } = [PublicId, PublisherId, Channel, SubChannel, Timestamp];

    /// <summary>An id that all events of a visit to a screen share; zeros outside of a visit.</summary>
    public string InteractionId => _interaction.ToString();

    public string MatchId => _match.TryGet("matchId", "UnknownMatchId");
    public string GameMode => _match.TryGet("gameMode", "UnknownGameMode");

    /// <summary>Counters and dates of this player, which are stored between runs.</summary>
    public PersistentDictionary Counters => new($"Analytics_{Player.StoredId}");

    /// <inheritdoc cref="AnalyticsFile.KeepsRules"/>
    public bool FilesRules
    {
        get => _file.KeepsRules;
        set => _file.KeepsRules = value;
    }

    /// <summary>
    /// Sends the recorded events when the program moves to the background, since
    /// it may not return. If it does, recording continues for the same match.
    /// </summary>
    void IRuntimeService.Attach(Runtime runtime) => runtime.Leaving += () =>
    {
        var goesOn = _isRecording && !runtime.IsQuitting;
        StopRecordingAndSendEvents();
        _isRecording = goesOn;
    };

    public void Dispose() => _loggers.OfType<IDisposable>().ToList().ForEach(static logger => logger.Dispose());

    /// <summary>Sends a record as the event with the name in its attribute.</summary>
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

    /// <summary>Sends a protocol message as an event with its full name. The parameters are the fields with a value.</summary>
    public void Send(IMessage message) => SendEvent(message.Descriptor.FullName, MessageParameters.Read(message));

    /// <summary>Sends a technical event whose name or keys are only known at run time.</summary>
    public void SendEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool oneTime = false)
    {
        // A copy, because a listener may add or remove listeners.
        foreach (var logger in _loggers.ToArray())
            Guard.Run(() => logger.LogEvent(eventId, parameters, oneTime));
    }

    /// <summary>Adds a listener for all events. There can be one of each class.</summary>
    public void AddLogger(IAnalyticsLogger logger)
    {
        if (!_loggers.Exists(known => known.GetType() == logger.GetType()))
            _loggers.Add(logger);
    }

    public void RemoveLogger(IAnalyticsLogger logger) => _loggers.Remove(logger);

    /// <summary>Starts to record events rather than sending them, to save time during a match.</summary>
    public void StartRecording() => _isRecording = true;

    /// <summary>Sends the recorded events, each with the second in which it occurred.</summary>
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

    /// <summary>Starts an interaction that runs beside the others, such as a visit to the shop.</summary>
    public void StartInteraction(string name) => _interactions[name] = Guid.NewGuid();

    public void StopInteraction(string name) => _interactions.Remove(name);

    public string GetInteractionId(string name) => _interactions.GetValueOrDefault(name).ToString();

    /// <summary>Sets the match to which further events belong. Missing values leave the earlier ones unchanged.</summary>
    public void SetMatchMemory(string? matchId, string? gameMode)
    {
        _match.Set("matchId", matchId);
        _match.Set("gameMode", gameMode);
    }

    private void Send(string name, OrderedDictionary<string, object> parameters)
    {
        if (Player.IsAnalyticsEventBlacklisted(name))
            return;

        parameters[PublicId] = Player.PublicId;
        parameters[PublisherId] = Publisher?.UserId ?? "";
        parameters[Channel] = Publisher?.SdkChannel ?? "";
        parameters[SubChannel] = Publisher?.SubSdkChannel ?? "";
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
