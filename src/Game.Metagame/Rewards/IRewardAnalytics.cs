namespace Game.Metagame.Rewards;

/// <summary>Takes in what players win that they did not have.</summary>
public interface IRewardAnalytics
{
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
