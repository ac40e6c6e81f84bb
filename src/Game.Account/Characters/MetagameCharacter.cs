using Protos;

namespace Game.Account.Characters;

/// <summary>A live view of a character in an account. The player may not have unlocked it.</summary>
public sealed record MetagameCharacter(PlayerAccount Account, string Id) : IUpgradable
{
    private static readonly DataCharacter Unknown = new();

    /// <summary>Counted from 0.</summary>
    public int Level => (int)Data.Level;

    public int LevelForUI => Level + 1;
    public int NextLevelForUI => Level + 2;
    public int MaxLevel => Upgrades.MaxLevel;
    public bool ReachedMaxLevel => LevelForUI >= MaxLevel;

    /// <summary>All tokens that the player has ever got for the character, at least as many as its level requires.</summary>
    public int Amount => Math.Max((int)Data.Amount, Upgrades.PowerUnitsRequiredByLevel(LevelForUI));

    public int CurrentAmountOfTokens => Upgrades.DeltaAmount(Amount, NextLevelForUI);
    public int AmountOfTokensToUpgrade => Upgrades.DeltaPowerUnitsRequiredByLevel(NextLevelForUI);
    public bool HasTokensToUpgrade => CurrentAmountOfTokens >= AmountOfTokensToUpgrade;
    public bool HasMaxAmountOfTokens => Upgrades.GetRemainingAmountToMax(Amount) == 0;

    /// <summary>True if there is a next level and the player has enough tokens for it.</summary>
    public bool IsReadyForAnUpgrade => CurrentAmountOfTokens > 0 && HasTokensToUpgrade;

    public int Trophies => (int)Data.Trophies;
    public int MaxTrophies => (int)Data.MaxTrophies;
    public int SeasonMaxTrophies => (int)Data.SeasonMaxTrophies;
    public int PreviousSeasonTrophies => (int)Data.SeasonPreviousTrophies;
    public PrestigeTitle PrestigeTitle => Data.PrestigeTitle;

    /// <summary>The trophies up to which the rewards of the character's mastery road are claimed.</summary>
    public int TrophyRoadClaimed => (int)Data.TrophyRoadScore;

    /// <summary>True until the player has looked at the new character.</summary>
    public bool IsNew => Data.IsNew;

    public bool IsUnlocked => Data.IsUnlocked;

    /// <summary>The treats collected to unlock the character.</summary>
    public int Treats => (int)Data.Treats;

    public bool IsReadyToUnlock => CharacterRules.CanUnlock(Account, Id);

    public uint ActiveSkin => Data.ActiveSkin;
    public IReadOnlyList<uint> OwnedSkins => Data.Skins;
    public IReadOnlyList<string> StickerDeck => Data.StickerDeck;

    /// <summary>The number of items that the character can carry.</summary>
    public int LoadoutSize => (int)Data.LoadoutSize;

    public int League => Account.Config.CharacterConfig.GetCharLeague(Id);
    public MetagameRarityType Rarity => Account.Config.CharacterConfig.GetCharRarity(Id);

    private DataCharacter Data => CharacterRules.Find(Account, Id) ?? Unknown;
    private MetagameCharacterUpgradeConfig Upgrades => Account.Config.CharacterUpgradeConfig;

    public override string ToString() => Id;
}
