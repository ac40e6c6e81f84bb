/*
 * Fills an account with sample progress and a running tower, so that a screen can show a chosen
 * moment of a climb. Furnish writes the tower and the player's status directly into the account's
 * section, and then plays the climb forward through TowerRules, one reward for each floor.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.TowerOfFortune;
using Game.Account.Tutorials;
using Game.Metagame;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Screens.TowerOfFortune;

/// <summary>Accounts with a climb in the tower, for screens that are opened on their own.</summary>
public static partial class TowerSamples
{
    private const int Hour = 60 * 60, Floors = 15, Stage = 5;

    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    /// <summary>The rewards on the way up, which repeat.</summary>
    private static readonly Reward[] Finds =
    [
        new() { Category = RewardCategory.Currency, Type = "soft", Amount = 40 },
        new() { Category = RewardCategory.Currency, Type = "hard", Amount = 5 },
        new() { Category = RewardCategory.Character, Type = "fox", Amount = 10 },
        new() { Category = RewardCategory.Chest, Type = "chest_1", Amount = 1 },
        new() { Category = RewardCategory.Item, Type = "cluster_bomb", ReceiverChar = "cat", Amount = 2, Rarity = 1 },
    ];

    /// <param name="level">The number of floors that the player has left behind; below 0 for the entrance.</param>
    /// <param name="isCaught">Whether the guard has caught the player.</param>
    /// <param name="isFree">Whether the next climb is free.</param>
    public static void Furnish(PlayerAccount account, int level = -1, bool isCaught = false, bool isFree = true)
    {
        var now = Caches.Clock.Now();
        TutorialRules.Set(account, MetagameTutorialStepType.Complete);
        account.Player.Data.League = 3;
        account.Wallet.EarnGold(1250);
        account.Wallet.EarnGems(80);
        foreach (var animal in (string[])["cat", "fox"])
            CharacterRules.Earn(account, animal, 12);

        var section = account.Get<TofInstanceAnswer>();
        // The tower opened an hour ago and closes in 50 hours. Floors 5, 10 and 15 get a guard
        // probability of 0, the others 0.25.
        section.Data.Instance = new TofInstance
        {
            Id = "1",
            StartDate = new Timestamp { Seconds = now - Hour },
            EndDate = new Timestamp { Seconds = now + 50 * Hour },
            NumberOfFloors = Floors,
            EntryCosts = { new TofCurrencyList { List = { new TofCurrencySpec { Type = TowerRules.Free }, new TofCurrencySpec { Type = TowerRules.Gems, Amount = 20 } } } },
            ContinueCosts = { new TofCurrencySpec { Type = TowerRules.Gems, Amount = 10 } },
            FloorData = { Enumerable.Range(1, Floors).Select(static floor => new FloorConfig { GuardProbability = floor % Stage == 0 ? 0 : 0.25 }) },
            AnnouncedPrizes = { new Reward { Category = RewardCategory.Character, Type = "owl", TypeOrigin = "locked", Amount = 1 } },
        };
        // Finished is also the state of a player at the entrance. The entry count of 0 or 1
        // decides whether the next climb is free; the reset is 19,300 seconds ahead.
        section.Data.PlayerStatus = new TofPlayerStatus { GameState = TofState.Finished, EntriesCount = isFree ? 0 : 1, NextEntryIntervalResetTime = new Timestamp { Seconds = now + 5 * Hour + 1300 } };
        section.Touch();
        if (level < 0)
            return;

        // Needs the tower and status written above, and has to come before rewards are taken.
        TowerRules.Start(account, section.Data.Instance, now);
        // A level of 7 takes all five finds and then the first two again. Only the last floor, at
        // index 14, gives the announced prize.
        for (var i = 0; i < level; i++)
            TowerRules.Take(account, i == Floors - 1 ? section.Data.Instance.AnnouncedPrizes[0] : Finds[i % Finds.Length]);

        // The bomb comes last, so the guard catches the player after the floors already passed.
        if (isCaught)
            TowerRules.Take(account, new Reward { Category = RewardCategory.Bomb });
    }
}
