using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Stickers;
using Game.Account.Tutorials;
using Protos;

namespace Game.Account.TrophyRoad;

/// <summary>Tells how far players and characters are on their roads, and pays what waits for them there.</summary>
public static class TrophyRoadRules
{
    private const string StickerOfCharacter = "mastery_sticker";

    /// <summary>The player's own road, which depends on his A/B group.</summary>
    public static IReadOnlyList<TrophyRoadItem> GetRoad(PlayerAccount account) => account.Config.TrophyRoadConfig.GetItems(account.GetTrophyRoadRevampGroup());

    /// <summary>The rewards that are paid next: the lowest that the season's best trophies have reached and nobody has fetched.</summary>
    public static TrophyRoadItem? FindNextReward(PlayerAccount account) => GetRoad(account).FirstOrDefault(item => IsCollectible(account, item));

    public static bool IsCollectible(PlayerAccount account, TrophyRoadItem item) =>
        item.Rewards.Count > 0 && item.Trophies > account.Player.Data.TrophyRoadClaimed && item.Trophies <= Math.Max(account.Player.Data.Trophies, account.Player.Data.SeasonMaxTrophies);

    /// <summary>The player's road will bring him one of the starters that he did not choose.</summary>
    public static bool PromisesStarter(PlayerAccount account) =>
        GetRoad(account).Any(item => item.Trophies > account.Player.Data.TrophyRoadClaimed && item.Rewards.Any(static reward => reward.IsRandomCharacter));

    /// <summary>The next step of the mastery road for which a character has not been paid.</summary>
    public static MasteryItem? FindNextReward(PlayerAccount account, DataCharacter character) =>
        account.Config.TrophyRoadConfig.CharacterItems.FirstOrDefault(item => IsCollectible(character, item));

    public static bool IsCollectible(DataCharacter character, MasteryItem item) =>
        item.Rewards.Count > 0 && item.Trophies > character.TrophyRoadScore && item.Trophies <= Math.Max(character.Trophies, character.SeasonMaxTrophies);

    /// <summary>Pays the next reward of the player's road.</summary>
    /// <param name="newCharId">Which of the starters the player gets, where the road promises one.</param>
    /// <returns>What it turned out to be.</returns>
    /// <exception cref="RequestException">Nothing waits.</exception>
    public static IReadOnlyList<Reward> Claim(PlayerAccount account, string newCharId, Random random, long now)
    {
        var item = FindNextReward(account) ?? throw NothingWaits();
        var rewards = Fill(account, item.Rewards, newCharId, "");
        SetClaimed(account, item);
        return RandomRewards.Earn(account, rewards, now, random);
    }

    /// <summary>Pays the next reward of a character's road.</summary>
    /// <inheritdoc cref="Claim(PlayerAccount, string, Random, long)"/>
    public static IReadOnlyList<Reward> ClaimMastery(PlayerAccount account, string charId, string newCharId, Random random, long now)
    {
        if (CharacterRules.Find(account, charId) is not { IsUnlocked: true } character || FindNextReward(account, character) is not { } item)
            throw NothingWaits();

        var rewards = Fill(account, item.Rewards, newCharId, charId);
        SetClaimed(account, character, item);
        return RandomRewards.Earn(account, rewards, now, random);
    }

    /// <summary>Everything up to a place of the player's road has been fetched.</summary>
    public static void SetClaimed(PlayerAccount account, TrophyRoadItem item)
    {
        account.Player.Data.TrophyRoadClaimed = Math.Max(account.Player.Data.TrophyRoadClaimed, (uint)item.Trophies);
        account.Player.Touch();
    }

    /// <summary>Everything up to a step of a character's road has been fetched.</summary>
    public static void SetClaimed(PlayerAccount account, DataCharacter character, MasteryItem item)
    {
        character.TrophyRoadScore = Math.Max(character.TrophyRoadScore, (uint)item.Trophies);
        account.Inventory.Touch();
    }

    /// <summary>What a character gets where the road promises each its own.</summary>
    public static Reward ForCharacter(Reward reward, string charId) => reward is { Category: RewardCategory.Sticker, Type: StickerOfCharacter }
        ? new Reward(reward) { Type = MetagameStickerConfig.GenerateCharacterStickerKey(charId, 0, (int)reward.Amount), Amount = 1 }
        : reward;

    /// <summary>How much of a league's part of the road some trophies cover; every place on it counts the same, however far it is from the last.</summary>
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

    /// <summary>Says what the road leaves open for each player and character.</summary>
    private static List<Reward> Fill(PlayerAccount account, IEnumerable<Reward> rewards, string newCharId, string charId)
    {
        var filled = rewards.Select(reward => ForCharacter(reward, charId).Clone()).ToList();
        foreach (var reward in filled.Where(static reward => reward.Type == MetagameTrophyRoadConfig.Locked))
        {
            if (!TutorialConstants.InitialCharacters.Contains(newCharId))
                throw new RequestException(QuenzaCodes.PreconditionFailed, $"{newCharId} is no starter.");

            // Who has met the starter elsewhere is promised a new animal all the same: the other one, and at last anybody whom he lacks.
            var starter = newCharId;
            if (charId.Length == 0 && CharacterRules.Has(account, newCharId))
                starter = TutorialConstants.InitialCharacters.FirstOrDefault(other => !CharacterRules.Has(account, other), MetagameTrophyRoadConfig.Locked);

            (reward.TypeOrigin, reward.Type) = (reward.Type, starter);
        }

        return filled;
    }
}
