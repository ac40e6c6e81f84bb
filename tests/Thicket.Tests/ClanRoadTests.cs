using Engine.Ui;
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame.Chests;
using Game.Metagame.Clans;
using Game.Screens.Clans;
using Game.Screens.Widgets;
using Protos;

namespace Thicket.Tests;

/// <summary>Two players meet in a clan, with a real account server.</summary>
public sealed partial class ClanRoadTests : AccountsTest
{
    [Dependency] private static partial IClans Clans { get; }

    [Fact]
    public void One_founds_a_clan_the_other_joins_helps_and_is_too_late_once()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var bob = new PlayerProgram(Accounts, hostsMatches: false);
        foreach (var player in new[] { ann, bob })
        {
            Change(player, static account =>
            {
                (account.Player.Data.League, account.Player.Data.Trophies) = (3, 400);
                account.Player.Touch();
                account.Wallet.EarnGold(1000);
                account.Chests.Data.MatchChests[0] = new DataChest { Type = "chest_3", League = 1 };
                account.Chests.Touch();
            });
        }

        var gold = ann.Account.Wallet.Gold;
        ann.Open<ClanSearchScreenViewController>();
        ann.Until(() => ((ClanSearchScreenViewController)ann.Top!).Rows.Count >= 3);
        ann.Press("Create");
        var form = (ClanCreationViewController)ann.Top!;
        (form.Name, form.Description) = ("Sea Otters", "Welcome!");
        ann.Press("Save");
        ann.Until(() => ann.Top is ClanScreenViewController);
        Assert.Equal(gold - 500, ann.Account.Wallet.Gold);

        bob.Open<ClanSearchScreenViewController>();
        ((ClanSearchScreenViewController)bob.Top!).Query = "otters";
        bob.Press("Search");
        bob.Until(() => ((ClanSearchScreenViewController)bob.Top!).Rows is [{ Name: "Sea Otters" }]);
        bob.Click<PrimaryButton>(static button => button.GetComponentInParent<ClanInfoButton>().Exists());
        bob.Until(() => bob.Top is ClanScreenViewController { Name: "Sea Otters" }, ann);
        ann.Until(() => Clan(ann).ClanMembers.Count == 2, bob);

        // Two leaders who promote Bob at the same moment do not make him the head of the clan.
        ann.Wait(() => Promote(bob), bob);
        Assert.Throws<RequestException>(() => ann.Wait(() => Promote(bob), bob));

        // Bob's help makes Ann's chest ready sooner, and pays him at once.
        AskForHelp(ann);
        var ready = Chest(ann).UnlockTimestamp;
        gold = bob.Account.Wallet.Gold;
        bob.Open<ClanChestHelpPopupViewController>();
        Click(bob, FindHelp(bob, ann));
        Assert.True(bob.Account.Wallet.Gold > gold);
        ann.Until(() => Chest(ann).UnlockTimestamp < ready, bob);

        // Ann helps Bob at the moment when he leaves the clan: she gets no reward, and loses nothing.
        AskForHelp(bob);
        gold = ann.Account.Wallet.Gold;
        ann.Open<ClanChestHelpPopupViewController>();
        var help = FindHelp(ann, bob);
        bob.Wait(() => bob.Runtime.Get<MetagameClanClient>().LeaveClan());
        Click(ann, help);
        Assert.True(ann.Account.Wallet.Gold > gold);
        ann.Until(() => ann.Runtime.Scenes.FindAll<Text>().Any(static text => text.Value == Localize("error_give_chest_help")) && ann.Account.Wallet.Gold == gold, bob);
        ann.Until(() => Clan(ann) is { HasClan: true, ClanMembers.Count: 1 }, bob);
        Assert.DoesNotContain(((ClanChestHelpPopupViewController)ann.Top!).Rows, static row => !row.IsOwn);
    }

    private static DataChest Chest(PlayerProgram player) => player.Account.Chests.Data.MatchChests[0];

    private static Task Promote(PlayerProgram other) => Clans.PromoteMember(new DefaultArgs { Parameter = other.Account.Player.Data.Id });

    private static void AskForHelp(PlayerProgram player)
    {
        player.Wait(() => player.Runtime.Get<MetagameChestClient>().UnlockMatchChest(0));
        player.Wait(() => player.Runtime.Get<MetagameClanClient>().RequestChestHelp(0));
    }

    private static PrimaryButton FindHelp(PlayerProgram player, PlayerProgram other)
    {
        PrimaryButton? button = null;
        player.Until(() => (button = player.Runtime.Scenes.FindAll<PrimaryButton>().FirstOrDefault(static shown => shown is { Name: "help", IsActiveAndEnabled: true })).Exists(), other);
        return button!;
    }

    /// <summary>Clicks without running a frame, in which the client could hear of a change.</summary>
    private static void Click(PlayerProgram player, PrimaryButton button)
    {
        using var _ = player.Runtime.Enter();
        button.Click();
    }

    private static MetagameClanCache Clan(PlayerProgram player) => player.Runtime.Get<MetagameClanCache>();
}
