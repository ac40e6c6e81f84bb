namespace Game.Account.Characters;

/// <summary>Rises by tokens: a character, or one of its items.</summary>
public interface IUpgradable
{
    /// <summary>Counted from 1.</summary>
    int LevelForUI { get; }

    /// <summary>The tokens gathered towards the next level.</summary>
    int CurrentAmountOfTokens { get; }

    /// <summary>The tokens that the next level takes.</summary>
    int AmountOfTokensToUpgrade { get; }

    bool ReachedMaxLevel { get; }
}
