using System.Reflection;
using Backend.Clans;
using Backend.Hosting;
using Backend.Shop;
using Game.Account.Clans;
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Metagame.Clans;
using Game.Metagame.Connection;
using Game.Platform.Phases;
using Protos;
using Player = Game.Metagame.Players.Player;
using UnsafeAccessorAttribute = System.Runtime.CompilerServices.UnsafeAccessorAttribute;
using UnsafeAccessorKind = System.Runtime.CompilerServices.UnsafeAccessorKind;

namespace Game.Metagame.Tests.Clans;

/// <summary>The chat client at the chat of a real account server.</summary>
public sealed partial class ChatClientTests : BothSidesTest
{
    private readonly List<Stream> _lines = [];
    private AccountListener? _listener;
    private volatile bool _isCut;
    private volatile bool _isMute;
    private volatile bool _isDeaf;
    private int _calls;

    [Dependency] private static partial IClanChat Chat { get; }
    [Dependency] private static partial MetagameClanClient Clan { get; }
    [Dependency] private static partial GameStateObserverController Phases { get; }

    public ChatClientTests() => Config.ConfigClan = new ConfigClan
    {
        Capacity = 5,
        CreateClanPrice = new BuyInfo(),
        Rank = new ConfigClanRank { Permissions = { ["owner"] = new ConfigClanPermissions { Approve = true } } },
        Purchase = new ConfigClanPurchase { Schemas = { ["gems"] = new ConfigClanPurchaseSchema { Tickets = 3, Amount = 2 } } },
    };

    private static IEnumerable<string> Heard => Chat.Messages.Select(static message => message.Message);

    public override void Dispose()
    {
        _listener?.Dispose();
        base.Dispose();
    }

    [Fact]
    public void What_was_said_while_the_player_was_away_is_there_once_and_in_order()
    {
        Begin();
        Say("a", "b");
        Until(() => Chat.IsConnected && Heard.SequenceEqual(["a", "b"]));
        Assert.Equal(2, Chat.UnreadCount);
        Chat.MarkMessagesAsRead();
        Assert.Equal(0, Chat.UnreadCount);

        Wait(Chat.SendMessage("c"));
        Assert.Equal(0, Chat.UnreadCount);
        Wait(seconds: 1);
        Cut();
        Say("d", "e");
        Assert.Equal(["a", "b", "c"], Heard);
        Assert.Equal(QuenzaCodes.PreconditionFailed, Fail(Chat.SendMessage("nobody hears this")));
        ComeBack();
        Until(() => Heard.SequenceEqual(["a", "b", "c", "d", "e"]));
        Assert.Equal(2, Chat.UnreadCount);

        // The server sends only the newest messages. None of them is known to the client, so there may be a gap, and the client drops its old ones.
        Cut();
        string[] many = [.. Enumerable.Range(0, 60).Select(static i => $"{i}")];
        Say(many);
        ComeBack();
        Until(() => Heard.SequenceEqual(many[20..]));
    }

    [Fact]
    public void What_has_arrived_before_the_line_broke_need_not_be_said_again()
    {
        Begin();
        Say("a");
        Until(() => Chat.IsConnected && Heard.SequenceEqual(["a"]));
        _isMute = true;
        var sending = Chat.SendMessage("b");
        var clanId = Caches.ClanCache.ClanId;
        Until(() => Server.Do(transaction => new ClanChat(transaction).FindLatest(clanId, 2).Count).Result == 2);
        Cut();
        (_isCut, _isMute) = (false, false);
        Assert.False(sending.IsCompleted);
        Wait(seconds: 2);
        Wait(sending);
        Assert.True(sending.IsCompletedSuccessfully);
        Assert.Equal(["a", "b"], Heard);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_nobody_confirms_is_said_again_and_heard_once_before_what_was_said_later(bool hasArrived)
    {
        Begin();
        Say("a");
        Until(static () => Chat.IsConnected && Heard.SequenceEqual(["a"]));
        (_isMute, _isDeaf) = (hasArrived, !hasArrived);
        var sending = Chat.SendMessage("b");
        var clanId = Caches.ClanCache.ClanId;
        Wait(seconds: 5);
        if (hasArrived)
            Until(() => CountSaid() == 2);

        (_isMute, _isDeaf) = (false, false);
        var later = Chat.SendMessage("c");
        Assert.Equal(["b", "c"], Chat.UnderWay.Select(static message => message.Message));
        Until(() =>
        {
            Wait(seconds: 0.1);
            return sending.IsCompleted && later.IsCompleted;
        });
        Assert.Empty(Chat.UnderWay);
        Assert.Equal(["a", "b", "c"], Heard);
        Assert.Equal(3, CountSaid());

        int CountSaid() => Server.Do(transaction => new ClanChat(transaction).FindLatest(clanId, 9).Count).Result;
    }

    [Fact]
    public void What_is_said_as_the_line_breaks_arrives_later_and_is_no_fault()
    {
        Begin();
        Until(static () => Chat.IsConnected);
        var sending = Chat.SendMessage("a");
        LineOf((ChatClient)Chat)!.Disconnect();
        Frames(1, seconds: 0);
        Wait(seconds: 2);
        Wait(sending);
        Assert.Equal(["a"], Heard);
        Assert.DoesNotContain(Logged, static entry => entry.Type >= LogType.Error);
    }

    [Fact]
    public void Nobody_hears_late_of_a_team_that_is_no_more()
    {
        Begin();
        Until(static () => Chat.IsConnected);
        Caches.TeamCache.UpdateCache(new Protos.Team { Id = "left" });
        _isDeaf = true;
        var (talk, call) = (Chat.SendMessage("a"), Chat.SendMessage("left", ChatMessageType.SystemMessageTeamInvite));
        Wait(seconds: 1);
        Cut();
        _isDeaf = false;
        Caches.TeamCache.UpdateCache(new Protos.Team { Id = "another" });
        ComeBack();
        Until(() => talk.IsCompleted && call.IsCompleted);
        Assert.True(talk.IsCompletedSuccessfully && call.IsCanceled);
        Assert.Equal(["a"], Heard);
    }

    [Fact]
    public void Who_comes_before_the_chat_is_there_is_seen()
    {
        _isCut = true;
        Begin();
        Until(() => _calls > 0);
        Wait(IClans.Over(Meet().Connection).ApplyForClan(new ClanApplicationArgs { ClanId = Caches.ClanCache.ClanId }));
        Assert.Empty(Caches.ClanCache.ClanApplications);
        ComeBack();
        Until(() => Caches.ClanCache.ClanApplications.Count == 1);
    }

    [Fact]
    public void The_chat_is_left_for_a_match_and_with_the_clan()
    {
        Begin();
        Say("a");
        Until(() => Chat.IsConnected && Heard.SequenceEqual(["a"]));
        Phases.SetGameState(GameState.Gameplay);
        Until(() => !Chat.IsConnected);
        Say("b");
        var bob = Meet().Connection;
        Wait(IClans.Over(bob).ApplyForClan(new ClanApplicationArgs { ClanId = Caches.ClanCache.ClanId }));
        Assert.Empty(Caches.ClanCache.ClanApplications);
        Phases.UnsetGameState(GameState.Gameplay);
        Until(() => Heard.SequenceEqual(["a", "b", ""]) && Caches.ClanCache.ClanApplications.Count == 1);

        Wait(Clan.LeaveClan());
        Until(() => !Chat.IsConnected);
        Assert.Empty(Chat.Messages);
        Assert.False(Chat.CanConnect);
    }

    [Fact]
    public void Who_is_not_let_in_waits_longer_each_time()
    {
        _isCut = true;
        Begin();
        for (var failures = 0; failures < 7; failures++)
        {
            // The moment of the refusal is not exact, but the client must not try again before its pause is over.
            Until(() => Logged.Count(static entry => entry.Text.StartsWith("The clan's chat cannot be reached", StringComparison.Ordinal)) > failures);
            var pause = Math.Min(1 << failures, 32);
            Wait(pause - 0.5);
            Assert.Equal(failures + 1, _calls);
            Wait(1);
            Until(() => _calls > failures + 1);
        }
    }

    [Fact]
    public void A_machine_that_wakes_up_does_not_trust_its_old_connection()
    {
        Begin();
        Until(() => Chat.IsConnected);
        Say("a");
        Wait(seconds: 3600);
        Say("b");
        Until(() => !Chat.IsConnected);
        ComeBack();
        Until(() => Heard.SequenceEqual(["a", "b"]));
        Assert.Equal(2, _calls);
    }

    [Fact]
    public void The_server_of_the_accounts_hears_how_much_is_said()
    {
        Begin();
        Until(() => Chat.IsConnected);
        var clans = DispatchProxy.Create<IClans, Counter>();
        Runtime.Set(clans);
        var counts = ((Counter)(object)clans).Counts;
        foreach (var text in new[] { "a", "b", "c" })
            Wait(Chat.SendMessage(text));

        Assert.Equal([1], counts);
        Wait(seconds: 15);
        Assert.Equal([1, 2], counts);
    }

    [Fact]
    public void Nobody_can_say_more_than_the_server_takes()
    {
        Begin();
        Until(() => Chat.IsConnected);
        string[] said = [.. Enumerable.Range(0, 12).Select(static i => $"{i}")];
        var sending = new List<Task>();
        foreach (var text in said)
            sending.Add(Chat.SendMessage(text));

        Until(() =>
        {
            Wait(seconds: 0.1);
            return sending.TrueForAll(static task => task.IsCompleted);
        });
        Assert.Equal(said, Heard);
        Assert.Equal(QuenzaCodes.BadRequest, Fail(Chat.SendMessage(new string('a', ChatRules.LongestMessage + 1))));
    }

    [Fact]
    public void An_invitation_stays_one_for_those_who_come_later()
    {
        Begin();
        Until(() => Chat.IsConnected);
        Caches.TeamCache.UpdateCache(new Protos.Team { Id = "team" });
        Wait(Chat.SendMessage("team", ChatMessageType.SystemMessageTeamInvite));
        var invitation = Chat.Messages[0];
        Assert.True(ChatRules.IsExpired(invitation, Now + 301) && !ChatRules.IsExpired(invitation, Now + 299));
        Wait(Chat.SendMessage(new SystemMessageTeamInviteAcceptedData { InviteMessageId = invitation.Id, AccepteeName = "Bob" }.Write(), ChatMessageType.MetaSystemMessageTeamInviteAccepted));
        Assert.Equal(invitation, Chat.Messages[0]);
        Assert.Equal(invitation, ChatInvitations.FindFollowed(Chat.Messages, Chat.Messages[1]));
        Assert.True(ChatInvitations.IsOpen(invitation));
    }

    [Fact]
    public void Everybody_reads_who_has_a_gift_for_the_clan_unless_he_hides_it()
    {
        TextsIn("en");
        Begin();
        foreach (var isHidden in new[] { false, true })
        {
            Change(account =>
            {
                account.Player.Data.Name = "<b>Ann";
                account.Player.Data.AnonymousPurchases = isHidden;
                account.Player.Touch();
            });
            var id = Account.Player.Data.Id;
            Wait(Server.Do(transaction =>
            {
                new ClanPackageHandler(new Visit(transaction, transaction.Find(id)!)).Reward(new StoreOrder("1", "gems", 100, ""));
                return true;
            }));
        }

        Until(static () => Chat.Messages.Count == 2);
        Assert.Equal(["<b>Ann sent the clan a gift!", "Anonymous sent the clan a gift!"], Chat.Messages.Select(ChatTexts.Describe));
        Assert.DoesNotContain(Account.Player.Data.Id, Chat.Messages[1].Write(), StringComparison.Ordinal);
    }

    private void Begin()
    {
        Login();
        var player = new Player("localhost");
        player.Save(Token, Account.Player.Data.Id);
        Runtime.Set(player);
        _listener = AccountListener.OpenLocal(Task.FromResult(Server));
        Runtime.Set(new EnvironmentData { WebUrl = $"http://127.0.0.1:{_listener.Port}" });
        Runtime.Set<IMetagameDialer>(new LocalDialer(Server.Accept, AcceptChat));
        Wait(Clan.CreateClan(new ClanCreationArgs { Name = "Otters", AllowApplication = true }));
        Chat.Begin();
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_line")]
    private static extern ref MqttClient? LineOf(ChatClient chat);

    private void AcceptChat(Stream stream)
    {
        Interlocked.Increment(ref _calls);
        if (_isCut)
        {
            stream.Dispose();
            return;
        }

        _lines.Add(stream);
        var (near, far) = DuplexStream.CreatePair();
        Server.AcceptChat(far);
        Carry(stream, near, () => !_isDeaf).Forget();
        Carry(near, stream, () => !_isMute).Forget();
    }

    private static async Task Carry(Stream from, Stream to, Func<bool> arrives)
    {
        try
        {
            var buffer = new byte[4096];
            while (await from.ReadAsync(buffer).ConfigureAwait(false) is > 0 and var count)
            {
                if (arrives())
                    await to.WriteAsync(buffer.AsMemory(0, count)).ConfigureAwait(false);
            }
        }
        catch (Exception exception) when (exception is IOException or ObjectDisposedException)
        {
            // The connection was cut.
        }

        await to.DisposeAsync().ConfigureAwait(false);
    }

    private void Cut()
    {
        _isCut = true;
        _lines[^1].Dispose();
        Until(static () => !Chat.IsConnected);
    }

    private void ComeBack()
    {
        _isCut = false;
        Until(() =>
        {
            Wait(seconds: 1);
            Thread.Sleep(1);
            return Chat.IsConnected;
        });
    }

    private void Say(params string[] texts)
    {
        var clanId = Caches.ClanCache.ClanId;
        Server.Do(transaction =>
        {
            foreach (var text in texts)
                new ClanChat(transaction).Say(clanId, new ChatMessage { Type = ChatMessageType.UserMessage, Message = text, Timestamp = transaction.Now, Requestor = new UserInfo { PublicId = "bob" } });

            return true;
        }).Wait();
    }

    public class Counter : DispatchProxy
    {
        public List<int> Counts { get; } = [];

        protected override object Invoke(MethodInfo? method, object?[]? args)
        {
            Assert.Equal(nameof(IClans.ChatMessagesSent), method!.Name);
            Counts.Add(((DefaultInt32Args)args![0]!).Parameter);
            return Task.FromResult(new DefaultAnswer());
        }
    }

    private string Fail(Task task)
    {
        Until(() => task.IsCompleted);
        return Assert.IsType<RequestException>(task.Exception!.InnerException).Code;
    }
}
