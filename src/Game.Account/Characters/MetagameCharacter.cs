using Protos;

namespace Game.Account.Characters;

/// <summary>A character of an account, as the account has it at any moment. The player may still lack it.</summary>
public sealed record MetagameCharacter(PlayerAccount Account, string Id) : IUpgradable
{
    private static readonly DataCharacter Unknown = new();

    /// <summary>Counted from 0.</summary>
    public int Level => (int)Data.Level;

    public int LevelForUI => Level + 1;
    public int NextLevelForUI => Level + 2;
    public int MaxLevel => Upgrades.MaxLevel;
    public bool ReachedMaxLevel => LevelForUI >= MaxLevel;

    /// <summary>All tokens that the player has had of the character; its level says that there must have been some.</summary>
    public int Amount => Math.Max((int)Data.Amount, Upgrades.PowerUnitsRequiredByLevel(LevelForUI));

    public int CurrentAmountOfTokens => Upgrades.DeltaAmount(Amount, NextLevelForUI);
    public int AmountOfTokensToUpgrade => Upgrades.DeltaPowerUnitsRequiredByLevel(NextLevelForUI);
    public bool HasTokensToUpgrade => CurrentAmountOfTokens >= AmountOfTokensToUpgrade;
    public bool HasMaxAmountOfTokens => Upgrades.GetRemainingAmountToMax(Amount) == 0;

    /// <summary>There is a next level, and the player has its tokens.</summary>
    public bool IsReadyForAnUpgrade => CurrentAmountOfTokens > 0 && HasTokensToUpgrade;

    public int Trophies => (int)Data.Trophies;
    public int MaxTrophies => (int)Data.MaxTrophies;
    public int SeasonMaxTrophies => (int)Data.SeasonMaxTrophies;
    public int PreviousSeasonTrophies => (int)Data.SeasonPreviousTrophies;
    public PrestigeTitle PrestigeTitle => Data.PrestigeTitle;

    /// <summary>The trophies up to which the player has fetched the rewards of the character's mastery road.</summary>
    public int TrophyRoadClaimed => (int)Data.TrophyRoadScore;

    /// <summary>The player has not looked at the character since he got it.</summary>
    public bool IsNew => Data.IsNew;

    public bool IsUnlocked => Data.IsUnlocked;

    /// <summary>What has been gathered to win the character.</summary>
    public int Treats => (int)Data.Treats;

    public bool IsReadyToUnlock => CharacterRules.CanUnlock(Account, Id);

    public uint ActiveSkin => Data.ActiveSkin;
    public IReadOnlyList<uint> OwnedSkins => Data.Skins;
    public IReadOnlyList<string> StickerDeck => Data.StickerDeck;

    /// <summary>How many items the character can take along.</summary>
    public int LoadoutSize => (int)Data.LoadoutSize;

    public int League => Account.Config.CharacterConfig.GetCharLeague(Id);
    public MetagameRarityType Rarity => Account.Config.CharacterConfig.GetCharRarity(Id);

    private DataCharacter Data => CharacterRules.Find(Account, Id) ?? Unknown;
    private MetagameCharacterUpgradeConfig Upgrades => Account.Config.CharacterUpgradeConfig;

    public override string ToString() => Id;
}
