namespace Game.Account.Characters;

/// <summary>Something that is upgraded with tokens: a character or an item.</summary>
public interface IUpgradable
{
    /// <summary>The level as screens show it, from 1.</summary>
    int LevelForUI { get; }

    /// <summary>The tokens collected for the next level.</summary>
    int CurrentAmountOfTokens { get; }

    /// <summary>The tokens that the next level requires.</summary>
    int AmountOfTokensToUpgrade { get; }

    bool ReachedMaxLevel { get; }
}
