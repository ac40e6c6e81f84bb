using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Stickers;
using Game.Account.Tutorials;
using Protos;

namespace Game.Account.TrophyRoad;

/// <summary>Computes the progress of players and characters on their roads, and claims the rewards there.</summary>
public static class TrophyRoadRules
{
    private const string StickerOfCharacter = "mastery_sticker";

    /// <summary>The player's trophy road, which depends on the A/B group.</summary>
    public static IReadOnlyList<TrophyRoadItem> GetRoad(PlayerAccount account) => account.Config.TrophyRoadConfig.GetItems(account.GetTrophyRoadRevampGroup());

    /// <summary>The lowest step with unclaimed rewards that the season's highest trophies have reached; null without one.</summary>
    public static TrophyRoadItem? FindNextReward(PlayerAccount account) => GetRoad(account).FirstOrDefault(item => IsCollectible(account, item));

    public static bool IsCollectible(PlayerAccount account, TrophyRoadItem item) =>
        item.Rewards.Count > 0 && item.Trophies > account.Player.Data.TrophyRoadClaimed && item.Trophies <= Math.Max(account.Player.Data.Trophies, account.Player.Data.SeasonMaxTrophies);

    /// <summary>True if the player will still get a starter animal from the trophy road.</summary>
    public static bool PromisesStarter(PlayerAccount account) =>
        GetRoad(account).Any(item => item.Trophies > account.Player.Data.TrophyRoadClaimed && item.Rewards.Any(static reward => reward.IsRandomCharacter));

    /// <summary>The next step with unclaimed rewards on a character's mastery road; null without one.</summary>
    public static MasteryItem? FindNextReward(PlayerAccount account, DataCharacter character) =>
        account.Config.TrophyRoadConfig.CharacterItems.FirstOrDefault(item => IsCollectible(character, item));

    public static bool IsCollectible(DataCharacter character, MasteryItem item) =>
        item.Rewards.Count > 0 && item.Trophies > character.TrophyRoadScore && item.Trophies <= Math.Max(character.Trophies, character.SeasonMaxTrophies);

    /// <summary>Claims the next reward of the player's trophy road.</summary>
    /// <param name="newCharId">The starter animal that the player gets if the step contains one.</param>
    /// <returns>The drawn rewards.</returns>
    /// <exception cref="RequestException">There is no unclaimed reward.</exception>
    public static IReadOnlyList<Reward> Claim(PlayerAccount account, string newCharId, Random random, long now)
    {
        var item = FindNextReward(account) ?? throw NothingWaits();
        var rewards = Fill(account, item.Rewards, newCharId, "");
        SetClaimed(account, item);
        return RandomRewards.Earn(account, rewards, now, random);
    }

    /// <summary>Claims the next reward of a character's mastery road.</summary>
    /// <inheritdoc cref="Claim(PlayerAccount, string, Random, long)"/>
    public static IReadOnlyList<Reward> ClaimMastery(PlayerAccount account, string charId, string newCharId, Random random, long now)
    {
        if (CharacterRules.Find(account, charId) is not { IsUnlocked: true } character || FindNextReward(account, character) is not { } item)
            throw NothingWaits();

        var rewards = Fill(account, item.Rewards, newCharId, charId);
        SetClaimed(account, character, item);
        return RandomRewards.Earn(account, rewards, now, random);
    }

    /// <summary>Marks all steps of the trophy road up to this one as claimed.</summary>
    public static void SetClaimed(PlayerAccount account, TrophyRoadItem item)
    {
        account.Player.Data.TrophyRoadClaimed = Math.Max(account.Player.Data.TrophyRoadClaimed, (uint)item.Trophies);
        account.Player.Touch();
    }

    /// <summary>Marks all steps of a character's mastery road up to this one as claimed.</summary>
    public static void SetClaimed(PlayerAccount account, DataCharacter character, MasteryItem item)
    {
        character.TrophyRoadScore = Math.Max(character.TrophyRoadScore, (uint)item.Trophies);
        account.Inventory.Touch();
    }

    /// <summary>Replaces the general mastery sticker by the character's own one.</summary>
    public static Reward ForCharacter(Reward reward, string charId) => reward is { Category: RewardCategory.Sticker, Type: StickerOfCharacter }
        ? new Reward(reward) { Type = MetagameStickerConfig.GenerateCharacterStickerKey(charId, 0, (int)reward.Amount), Amount = 1 }
        : reward;

    /// <summary>The progress on a league's part of the road, from 0 to 1. All steps count the same, whatever their distance in trophies.</summary>
    public static float GetProgress(PlayerAccount account, int league, int trophies, IReadOnlyList<TrophyRoadItem> items)
    {
        var (progress, share) = (0f, 1f / items.Count);
        var start = (int)account.Config.LeagueConfig.GetConfigForId(league).TrophiesMin;
        foreach (var end in items.Select(static item => item.Trophies).Where(end => end > start))
        {
            if (trophies <= start)
                break;

            progress += share * Math.Min(1, (trophies - start) / (float)(end - start));
            start = end;
        }

        return progress;
    }

    private static RequestException NothingWaits() => new(QuenzaCodes.PreconditionFailed, "No reward waits on this road.");

    /// <summary>Fills in the rewards that depend on the player or the character.</summary>
    private static List<Reward> Fill(PlayerAccount account, IEnumerable<Reward> rewards, string newCharId, string charId)
    {
        var filled = rewards.Select(reward => ForCharacter(reward, charId).Clone()).ToList();
        foreach (var reward in filled.Where(static reward => reward.Type == MetagameTrophyRoadConfig.Locked))
        {
            if (!TutorialConstants.InitialCharacters.Contains(newCharId))
                throw new RequestException(QuenzaCodes.PreconditionFailed, $"{newCharId} is no starter.");

            // If the player already has this starter, give the other one, or else any character that the player lacks.
            var starter = newCharId;
            if (charId.Length == 0 && CharacterRules.Has(account, newCharId))
                starter = TutorialConstants.InitialCharacters.FirstOrDefault(other => !CharacterRules.Has(account, other), MetagameTrophyRoadConfig.Locked);

            (reward.TypeOrigin, reward.Type) = (reward.Type, starter);
        }

        return filled;
    }
}
