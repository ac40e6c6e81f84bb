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

/// <summary>What happens to the line of a player who has just asked for something.</summary>
public enum Cut
{
    /// <summary>It breaks before the server hears of it.</summary>
    BeforeRequest,

    /// <summary>It breaks as soon as the server has heard.</summary>
    AfterRequest,

    /// <summary>It breaks when the answer is on its way.</summary>
    BeforeAnswer,

    /// <summary>Nothing comes through any more, and nobody says so.</summary>
    Silence,

    /// <summary>The server hears the player, who does not hear the server.</summary>
    SilentServer,
}

/// <summary>Players whose line to the accounts breaks just when they pay for something.</summary>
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

        // A second one would be refused, as if the first had failed.
        Lose(ann, line, cut, () => ann.Runtime.Get<MetagameClanClient>().CreateClan(new ClanCreationArgs { Name = "Sea Otters", Badge = new ClanBadge() }));
        Assert.Equal((gold - ClanPrice, "Sea Otters"), (account.Wallet.Gold, account.Clan.Data.Name));

        // A second one would be paid, too.
        Lose(ann, line, cut, () => ann.Runtime.Get<MetagamePlayerClient>().ExchangeCurrency(MissingGold));
        Assert.Equal(gold - ClanPrice + MissingGold, account.Wallet.Gold);
        var price = gems - account.Wallet.Gems;
        Assert.True(price > 0);

        // A second one would bring the next reward, and nobody would ever see the first.
        Lose(ann, line, cut, () => ann.Runtime.Get<MetagameTrophyRoadClient>().CollectReward());
        Assert.Equal(next, (int)account.Player.Data.TrophyRoadClaimed);

        // A second one would do no harm.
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

    /// <summary>His program is killed, and the next start shows what the server has done.</summary>
    /// <param name="isDone">None where the server may be faster.</param>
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

    /// <summary>Somebody who can pay for much.</summary>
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

    /// <param name="triesInVain">As the line heals, the last of them has just begun.</param>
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

    /// <summary>A way to the accounts on which something gets lost.</summary>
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
