namespace Game.Metagame.Rewards;

/// <summary>Takes in what players win, buy and pay.</summary>
public interface IRewardAnalytics
{
    /// <param name="change">In gems.</param>
    void HardVariation(int change)
    {
    }

    /// <param name="change">In gold.</param>
    void SoftVariation(int change)
    {
    }

    void EnergyVariation(int change)
    {
    }

    void UnlockCharacter(string charId)
    {
    }

    void UnlockSkin(string charId, uint skinId)
    {
    }

    void ChangeCharacterActiveSkin(string charId, uint skinId)
    {
    }

    void UnlockPrimalInstinct(string primalInstinctId)
    {
    }

    void UnlockItem(string itemKey)
    {
    }

    void UnlockSticker(string stickerKey)
    {
    }
}
