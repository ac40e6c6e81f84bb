/*
 * Plays the opening ceremony for one chest. The model arrives through Take, and Play passes its
 * chest and placement to the inherited OpenChest. The two Sample methods prepare a demonstration:
 * one furnishes the account, including a match chest, and the other looks that chest up and
 * registers a local answer for the request that opens it.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Rewards;
using Game.Metagame;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Chests;

/// <summary>A chest to open.</summary>
/// <param name="Placement">Names the screen in analytics.</param>
public sealed record ChestOpening(MetagameChest Chest, string Placement);

/// <summary>Opens one chest.</summary>
[Screen, Measured(Segment = "OpenChestView")]
public sealed partial class OpenChestViewController : ChestCeremonyController, IAbout<ChestOpening>
{
    /// <summary>
    /// Null until Take has run, so Take must come before Play.
    /// </summary>
    private ChestOpening _model = null!;

    Type IAbout.ModelType => typeof(ChestOpening);
    void IAbout.Take(object model) => _model = (ChestOpening)model;

    private protected override async Task Play() => await OpenChest(_model.Chest, _model.Placement);

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        foreach (var animal in (string[])["cat", "lion", "gorilla"])
            CharacterRules.Earn(account, animal, 12);

        account.Wallet.EarnGold(1200);
        account.Chests.Data.MatchChests.Add(new DataChest { Type = "chest_3", League = 3, UnlockTimestamp = 1 });
    }

    [Sample]
    private static ChestOpening Sample()
    {
        var caches = Runtime.Current.Get<MetagameCacheCollection>();
        var chest = ChestRules.Find(caches.Account, ChestType.MatchChest, 0)!;
        Runtime.Current.Get<SampleServer>().Answer("metagame.chestHandler.openMatchChest", _ =>
        {
            // Created anew for each request, so that a repeated opening starts from the same seed.
            // Draw uses this generator first and RandomRewards.Draw continues with it, so swapping
            // or adding draws changes the sample's content.
            var (now, random) = (caches.Clock.Now(), new SampleLuck());
            var drawn = caches.Account.Config.ChestConfig.GetChestPopupInfo(caches.Account, chest.Type, chest.League, now, chest.Origin).Draw(random);
            return new OpenMatchChestAnswer { Rewards = { RandomRewards.Draw(caches.Account, drawn, now, random) }, MatchChests = { new DataChest() } };
        });
        return new ChestOpening(chest, "sample");
    }

    /// <summary>A fixed seed, so that the sample's chest always has the same content.</summary>
    private sealed class SampleLuck() : Random(5);
}
