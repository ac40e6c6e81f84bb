using Game.Account;
using Game.Account.Characters;
using Game.Account.Connection;
using Game.Account.TrophyRoad;
using Game.Metagame.Clans;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Metagame.TrophyRoad;
using Protos;
using Thicket.Play;
using Thicket.Serve;

namespace Thicket.Tests;

/// <summary>The way in which a player's connection fails right after a request.</summary>
public enum Cut
{
    /// <summary>The connection is lost before the server receives the request.</summary>
    BeforeRequest,

    /// <summary>The connection is lost as soon as the server has received the request.</summary>
    AfterRequest,

    /// <summary>The connection is lost while the answer is on its way.</summary>
    BeforeAnswer,

    /// <summary>Messages are lost in both directions, but the connection seems to be open.</summary>
    Silence,

    /// <summary>The server receives the client's messages, but its own messages are lost.</summary>
    SilentServer,
}

/// <summary>Players lose the connection to the account server at the moment when they pay for something.</summary>
public sealed class LostAnswerTests : AccountsTest
{
    private const int MissingGold = 300, ClanPrice = 500, SecondsToComeBack = 10;

    [Theory]
    [InlineData(Cut.BeforeRequest)]
    [InlineData(Cut.AfterRequest)]
    [InlineData(Cut.BeforeAnswer)]
    [InlineData(Cut.Silence)]
    [InlineData(Cut.SilentServer)]
    public void Everything_happens_once_and_the_player_hears_how_it_went_without_a_tap(Cut cut)
    {
        var line = new BrittleLine(Accounts);
        using var ann = Enter(line);
        var account = ann.Account;
        var (gold, gems, next) = (account.Wallet.Gold, account.Wallet.Gems, TrophyRoadRules.FindNextReward(account)!.Trophies);

        // If the client sent the request twice, the second one would be refused, and the player would read that the first one failed.
        Lose(ann, line, cut, () => ann.Runtime.Get<MetagameClanClient>().CreateClan(new ClanCreationArgs { Name = "Sea Otters", Badge = new ClanBadge() }));
        Assert.Equal((gold - ClanPrice, "Sea Otters"), (account.Wallet.Gold, account.Clan.Data.Name));

        // If the client sent the request twice, the player would pay twice.
        Lose(ann, line, cut, () => ann.Runtime.Get<MetagamePlayerClient>().ExchangeCurrency(MissingGold));
        Assert.Equal(gold - ClanPrice + MissingGold, account.Wallet.Gold);
        var price = gems - account.Wallet.Gems;
        Assert.True(price > 0);

        // If the client sent the request twice, it would claim the next reward, too, and never show the first one.
        Lose(ann, line, cut, () => ann.Runtime.Get<MetagameTrophyRoadClient>().CollectReward());
        Assert.Equal(next, (int)account.Player.Data.TrophyRoadClaimed);

        // This request may be sent twice without harm.
        Lose(ann, line, cut, () => ann.Runtime.Get<MetagamePlayerClient>().ChangePlayerChar("cat"));
        Assert.Equal("cat", account.Inventory.Data.SelectedCharId);
        var wealth = Describe(account);
        ann.Restart();
        Assert.Equal((wealth, "cat"), (Describe(ann.Account), ann.Account.Inventory.Data.SelectedCharId));
    }

    [Fact]
    public void Whose_line_swallows_every_try_is_back_soon_after_it_has_healed()
    {
        var line = new BrittleLine(Accounts);
        using var ann = Enter(line);
        Lose(ann, line, Cut.Silence, () => ann.Runtime.Get<MetagamePlayerClient>().ExchangeCurrency(MissingGold), triesInVain: 2);
    }

    [Fact]
    public void What_waits_while_its_player_is_on_another_device_is_paid_once()
    {
        var line = new BrittleLine(Accounts);
        using var ann = Enter(line);
        var gold = ann.Account.Wallet.Gold;
        WaitForAnswers(ann);
        line.Cut(Cut.BeforeAnswer);
        Task payment;
        using (ann.Runtime.Enter())
            payment = ann.Runtime.Get<MetagamePlayerClient>().ExchangeCurrency(MissingGold);

        ann.Until(() => line.HasLost);
        using var again = ann.PlayElsewhere(Accounts);
        again.Wait(() => again.Runtime.Get<MetagamePlayerClient>().ExchangeCurrency(MissingGold));
        var gems = again.Account.Wallet.Gems;
        line.Restore();
        ann.Until(() => payment.IsCompleted && !ann.IsCovered);
        Assert.True(payment.IsCompletedSuccessfully);
        Assert.Equal((gold + 2 * MissingGold, gems), (ann.Account.Wallet.Gold, ann.Account.Wallet.Gems));
    }

    /// <summary>The client is killed, and the next start shows the state of the server.</summary>
    /// <param name="isDone">Whether the server has executed the request; null if both are possible.</param>
    [Theory]
    [InlineData(Cut.BeforeRequest, false)]
    [InlineData(Cut.AfterRequest, null)]
    [InlineData(Cut.BeforeAnswer, true)]
    public void Who_begins_anew_before_he_hears_finds_it_done_and_paid_once_or_not_at_all(Cut cut, bool? isDone)
    {
        var line = new BrittleLine(Accounts);
        using var ann = Enter(line);
        var (gold, gems) = (ann.Account.Wallet.Gold, ann.Account.Wallet.Gems);
        WaitForAnswers(ann);
        line.Cut(cut);
        using (ann.Runtime.Enter())
            ann.Runtime.Get<MetagamePlayerClient>().ExchangeCurrency(MissingGold).Forget();

        ann.Until(() => line.HasLost);
        using var again = ann.PlayElsewhere(Accounts);
        var hasPaid = again.Account.Wallet.Gems < gems;
        Assert.Equal(isDone ?? hasPaid, hasPaid);
        Assert.Equal(gold + (hasPaid ? MissingGold : 0), again.Account.Wallet.Gold);
    }

    private static string Describe(PlayerAccount account) => $"{account.Player.Data} {account.Clan.Data} {account.Inventory.Data} {account.Chests.Data}";

    /// <summary>Starts a client whose player has much gold and many gems.</summary>
    private PlayerProgram Enter(BrittleLine line)
    {
        var ann = new PlayerProgram(Directory.CreateTempSubdirectory("player"), () =>
        {
            AccountServices.Use(Accounts);
            Runtime.Current.Remove<IMetagameDialer>();
            Runtime.Current.Set<IMetagameDialer>(line);
        });
        Change(ann, static account =>
        {
            (account.Player.Data.League, account.Player.Data.Trophies) = (3, 400);
            account.Player.Touch();
            CharacterRules.Earn(account, "cat", 1);
            account.Wallet.EarnGold(1000);
            account.Wallet.EarnGems(100);
        });
        return ann;
    }

    private static void WaitForAnswers(PlayerProgram player) => player.Until(() => player.Runtime.Get<IMetagameClient>() is MetagameClient { IsWaiting: false });

    /// <param name="triesInVain">The number of failing attempts to reconnect. The last one has just begun when the connection works again.</param>
    private static void Lose(PlayerProgram player, BrittleLine line, Cut cut, Func<Task> start, int triesInVain = 0)
    {
        WaitForAnswers(player);
        line.Cut(cut);
        Task deed;
        using (player.Runtime.Enter())
            deed = start();

        player.Until(() => line.HasLost);
        if (cut is Cut.Silence or Cut.SilentServer)
            player.Hang(20);

        player.Until(() => !player.Runtime.Get<IMetagameClient>().IsConnected && line.TriesInVain >= triesInVain);
        line.Restore();
        var since = player.Runtime.Time.UnscaledNow;
        player.Until(() => deed.IsCompleted && !player.IsCovered && player.Runtime.Get<IMetagameClient>() is MetagameClient { IsConnected: true, IsWaiting: false });
        Assert.Equal((null, TaskStatus.RanToCompletion), (deed.Exception, deed.Status));
        Assert.InRange(player.Runtime.Time.UnscaledNow - since, 0, SecondsToComeBack);
    }

    /// <summary>A connection to the account server that can lose messages.</summary>
    private sealed class BrittleLine(AccountHost accounts) : IMetagameDialer
    {
        private readonly ManualResetEventSlim _isWhole = new(initialState: true);
        private volatile Cut _cut;

        public volatile bool HasLost;
        public volatile int TriesInVain;

        /// <summary>Loses the next message.</summary>
        public void Cut(Cut cut)
        {
            (_cut, HasLost, TriesInVain) = (cut, false, 0);
            _isWhole.Reset();
        }

        public void Restore() => _isWhole.Set();

        public async Task<Stream> Dial(string host, int port, CancellationToken cancellation)
        {
            if (!_isWhole.IsSet)
            {
                TriesInVain += port == ConnectionSockets.Port ? 1 : 0;
                await Task.Delay(Timeout.Infinite, cancellation).ConfigureAwait(false);
            }

            var way = await accounts.Dial(host, port, cancellation).ConfigureAwait(false);
            return new Wire(way, () => Lose(Tests.Cut.BeforeRequest, Tests.Cut.Silence), () => Lose(Tests.Cut.BeforeAnswer, Tests.Cut.SilentServer), () => Lose(Tests.Cut.AfterRequest, Tests.Cut.AfterRequest));

            void Lose(Cut loud, Cut silent)
            {
                if (_isWhole.IsSet || (_cut != loud && _cut != silent))
                    return;

                HasLost = true;
                if (_cut == silent && silent != loud)
                    _isWhole.Wait(CancellationToken.None);

                way.Dispose();
                throw new IOException("The line is cut.");
            }
        }
    }
}
