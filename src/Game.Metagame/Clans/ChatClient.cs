using System.Text;
using System.Text.Json;
using Game.Account.Clans;
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Platform.Clock;
using Game.Platform.Phases;
using Game.Platform.Preferences;

namespace Game.Metagame.Clans;

/// <inheritdoc cref="IClanChat"/>
/// <remarks>Disconnects during matches. Reconnects afterwards and after each failure, with growing pauses (backoff).</remarks>
[Service<IClanChat>]
public sealed partial class ChatClient : IClanChat, IGameStateObserver, IDisposable
{
    private const int HoursOfAuthorization = 12;
    private const int HistoryTimeoutSeconds = 15;
    private const int MostHistoryBytes = 1 << 20;
    private const int MostDoublings = 5;

    /// <summary>The longest pause in seconds. A connection that lasted longer than this counts as healthy and resets the pauses.</summary>
    private const double MaxPauseSeconds = 1 << MostDoublings;

    /// <summary>A message that does not come back from the server within this time is sent again.</summary>
    private const double SecondsToArrive = 10;

    private const double SecondsOfSleep = 30;

    private readonly Changes _changes = new();
    private readonly ChatMessageList _messages = new();
    private readonly ChatListenerController _listener = new();
    private readonly NotifyChatMessageCountThrottle _counter = new();

    /// <summary>One message less than the server allows at once, because network delays may bring messages closer together.</summary>
    private readonly ChatPace _pace = new(ChatRules.MessagesAtOnce - 1);

    /// <summary>Messages that the server has not confirmed yet, oldest first.</summary>
    private readonly List<Speech> _underWay = [];

    private Reaction<string>? _following;
    private CancellationTokenSource _end = new();
    private MqttClient? _line;
    private bool _hasHistory;

    /// <summary>The clan to which the messages belong.</summary>
    private string _clanId = "";

    /// <summary>Unix time at which the player joined this clan. Older messages about members are already included in the clan's data.</summary>
    private long _followedSince;

    /// <summary>The clan to whose chat this connects; empty during matches.</summary>
    private string _heardId = "";

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial EnvironmentData Servers { get; }
    [Dependency] private partial IMetagameClient Metagame { get; }
    [Dependency] private partial Player Player { get; }
    [Dependency] private static partial GameStateObserverController Phases { get; }
    [Dependency] private static partial IClans Clans { get; }

    private static double Now => Runtime.Current.Time.RealNow;

    public bool CanConnect => Caches.ClanCache.HasClan;

    public bool IsConnected => Known(_line != null);

    public bool HasHistory => Known(_hasHistory);

    public IReadOnlyList<ChatMessage> Messages => Known(_messages.All);

    public IReadOnlyList<ChatMessage> UnderWay => [.. Known(_underWay).Select(static speech => speech.Message)];

    public int UnreadCount => Messages.Count(message =>
        message.Timestamp > PlayerPreferences.LastSeenChatMessageTimestamp && message.Requestor?.PublicId != Player.PublicId && !ChatRules.IsMetaMessage(message));

    public void Begin()
    {
        if (_following != null)
            return;

        Phases.AddObserver(this);
        _following = new Reaction<string>(null, () => Caches.ClanCache.ClanId, _ => Follow());
    }

    public void MarkMessagesAsRead()
    {
        if (UnreadCount == 0)
            return;

        PlayerPreferences.LastSeenChatMessageTimestamp = (int)Messages.Max(static message => message.Timestamp);
        _changes.Raise();
    }

    public async Task SendMessage(string text, ChatMessageType type = ChatMessageType.UserMessage)
    {
        if (!ChatRules.IsProper(text))
            throw new RequestException(QuenzaCodes.BadRequest, "Nobody can say this.");

        if (_line is not { IsConnected: true })
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The chat does not take anything now.");

        var speech = new Speech(new ChatMessage
        {
            Type = type,
            Message = text,
            Timestamp = Caches.Clock.Now(),
            PlayerId = Player.PublicId,
            Requestor = new UserInfo { PublicId = Player.PublicId, Name = Caches.Account.Player.Data.Name },
        });
        _underWay.Add(speech);
        _changes.Raise();
        await speech.Heard.Task;
        _counter.IncreaseChatMessagesCount();
    }

    void IGameStateObserver.GameStateChanged(GameState state) => Follow();

    public void Dispose()
    {
        _counter.Dispose();
        _following?.Dispose();
        Phases.RemoveObserver(this);
        _end.Cancel();
        _underWay.ToList().ForEach(GiveUp);
    }

    private T Known<T>(T value)
    {
        _changes.Read();
        return value;
    }

    private void Follow()
    {
        var clanId = Caches.ClanCache.ClanId;
        if (clanId != _clanId)
        {
            (_clanId, _followedSince, _hasHistory) = (clanId, Caches.Clock.Now(), false);
            _messages.Clear();
            _underWay.ToList().ForEach(GiveUp);
            _changes.Raise();
        }

        var heardId = Phases.CurrentState.HasFlag(GameState.Gameplay) ? "" : clanId;
        if (heardId == _heardId)
            return;

        _heardId = heardId;
        _end.Cancel();
        _end = new CancellationTokenSource();
        if (heardId.Length > 0)
            Stay(_end.Token).Forget();
    }

    private async Task Stay(CancellationToken end)
    {
        for (var failures = 0; ; failures++)
        {
            // Connect only while logged in. A player who has logged in on another device would otherwise kick that device out of the chat.
            await GameTask.Until(() => Metagame.IsConnected, end);
            var begun = Now;
            try
            {
                await Listen(end);
            }
            catch (Exception failure) when (failure is MqttException or RequestException || (failure is OperationCanceledException && !end.IsCancellationRequested))
            {
                Log.Warning($"The clan's chat cannot be reached: {failure.Message}");
            }

            if (Now - begun > MaxPauseSeconds)
                failures = 0;

            var due = Now + (1 << Math.Min(failures, MostDoublings));
            await GameTask.Until(() => Now >= due || !Metagame.IsConnected, end);
        }
    }

    /// <summary>Connects to the chat, and returns when the connection ends.</summary>
    private async Task Listen(CancellationToken end)
    {
        if (!await Authorize())
            return;

        end.ThrowIfCancellationRequested();
        var (topic, user) = (ChatAddress.OfClan(_clanId), ChatAddress.OfPlayer(Player.PublicId));
        using var line = new MqttClient(user, user, Player.AccessToken);
        line.PublishArrived += Hear;
        _messages.BeginConnection();
        await line.Connect(Servers.ChatServerHost, Servers.ChatServerPort).WaitAsync(end);
        await line.Subscribe(topic).WaitAsync(end);
        using var listening = CancellationTokenSource.CreateLinkedTokenSource(end);
        try
        {
            _line = line;
            _changes.Raise();
            FetchHistory(topic, listening.Token).Forget();
            Speak(line, topic, listening.Token).Forget();
            var seen = Runtime.Current.Options.RealClock.SecondsSinceBoot;
            await GameTask.Until(() => !line.IsConnected || !Metagame.IsConnected || HasSlept(ref seen), end);
        }
        finally
        {
            _line = null;
            _changes.Raise();
            await listening.CancelAsync();
        }
    }

    /// <summary>
    /// Sends the player's messages, no faster than the rate limit, and repeats unconfirmed ones. The server recognises repeated messages by their
    /// ids. Each message waits for the one before it, so that a repeated message does not arrive after a later one.
    /// </summary>
    private async Task Speak(MqttClient line, string topic, CancellationToken end)
    {
        var (said, repeatAt) = ((Speech?)null, 0.0);
        while (true)
        {
            await GameTask.Until(() => line.IsConnected && _underWay is [var first, ..] && (first != said || Now >= repeatAt) && _pace.SecondsToWait(Now) <= 0, end);
            var next = _underWay[0];
            if (IsPointless(next.Message))
            {
                GiveUp(next);
                continue;
            }

            (said, repeatAt) = (next, Now + SecondsToArrive);
            _pace.Say(Now);
            line.Publish(topic, Encoding.UTF8.GetBytes(next.Message.Write())).Forget();
        }
    }

    /// <summary>True for an invitation to a team that the player has left meanwhile.</summary>
    private bool IsPointless(ChatMessage message) => message.Type == ChatMessageType.SystemMessageTeamInvite && message.Message != Caches.TeamCache.ActualTeam.Id;

    private void Confirm(ChatMessage heard)
    {
        if (_underWay.Find(speech => speech.Message.Id == heard.Id) is { } speech && _underWay.Remove(speech))
            speech.Heard.SetResult();
    }

    private void GiveUp(Speech speech)
    {
        _underWay.Remove(speech);
        speech.Heard.SetCanceled();
        _changes.Raise();
    }

    /// <summary>True after the device has slept. The server may have closed the connection since, which the socket would notice only later.</summary>
    private static bool HasSlept(ref double seen)
    {
        var (now, before) = (Runtime.Current.Options.RealClock.SecondsSinceBoot, seen);
        seen = now;
        return now - before > SecondsOfSleep;
    }

    /// <summary>Asks the account server for access to the chat, at most twice a day.</summary>
    private async Task<bool> Authorize()
    {
        var now = Caches.Clock.GetDateTime();
        if ((now - DateTime.FromBinary(PlayerPreferences.GetLastChatAuthorization(Player.PublicId))).TotalHours is >= 0 and < HoursOfAuthorization)
            return true;

        try
        {
            await Clans.AuthorizeInChat();
        }
        catch (RequestException refusal)
        {
            Log.Error($"Failed to authorize in chat: {refusal.Code}");
            return false;
        }

        PlayerPreferences.SetLastChatAuthorization(Player.PublicId, now.ToBinary());
        return true;
    }

    /// <summary>Loads the messages from before the connection.</summary>
    private async Task FetchHistory(string topic, CancellationToken end)
    {
        var address = $"{Servers.ChatHistoryServerHost}/history/{topic}?userid={ChatAddress.OfPlayer(Player.PublicId)}&limit=40";
        for (var pause = 1; Servers.ChatHistoryServerHost.Length > 0; pause = Math.Min(2 * pause, (int)MaxPauseSeconds))
        {
            var answer = await new WebRequest(HttpMethod.Get, address) { TimeoutSeconds = HistoryTimeoutSeconds, MostBytes = MostHistoryBytes }
                .WithHeader("Authorization", $"Bearer {PlayerPass.Create(Player.AccessToken, Player.PublicId, topic)}")
                .Send();
            end.ThrowIfCancellationRequested();
            if (answer.Result == WebResult.Success && Read(answer.Body) is { } history)
            {
                _listener.CatchUp([.. history.Except(_messages.All).Where(message => message.Timestamp >= _followedSince)]);
                _messages.Merge(history);
                Array.ForEach(history, Confirm);
                _hasHistory = true;
                _changes.Raise();
                return;
            }

            Log.Error($"Failed to get chat history. Code: {answer.Status} url: {address}");
            await GameTask.Delay(pause, Clock.Real, end);
        }
    }

    /// <returns>The messages, oldest first; null if the data is invalid.</returns>
    private static ChatMessage[]? Read(byte[] json)
    {
        try
        {
            var entries = JsonSerializer.Deserialize<Dictionary<string, string>[]>(json) ?? [];
            return [.. entries.Reverse().Select(static entry => ChatMessage.Read(Encoding.UTF8.GetBytes(entry.GetValueOrDefault("payload", "")))).OfType<ChatMessage>()];
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private bool Hear(MqttArrival arrival)
    {
        if (ChatMessage.Read(arrival.Payload) is not { } message || !_messages.Add(message))
            return true;

        Confirm(message);
        _changes.Raise();
        _listener.AddMessage(message);
        return true;
    }

    /// <summary>A message of the player that is not confirmed yet.</summary>
    private sealed class Speech(ChatMessage message)
    {
        public ChatMessage Message => message;
        public TaskCompletionSource Heard { get; } = new();
    }
}
