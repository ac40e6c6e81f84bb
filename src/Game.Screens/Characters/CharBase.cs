using Engine.Ui;
using Game.Account.Characters;
using Game.Platform.Logs;

namespace Game.Screens.Characters;

/// <summary>The bases that animals stand on, from the plainest to the rarest.</summary>
public enum CharBaseEnum
{
    None,
    Bronze,
    Silver,
    Gold,
    Unique,
}

/// <summary>The looks of the bases that animals stand on.</summary>
public sealed partial class CharBaseSpriteData : DataAsset
{
    [Field] public Dictionary<CharBaseEnum, Sprite> Data { get; private set; } = [];
}

public static class CharBaseExtension
{
    public static CharBaseEnum RarityToCharBaseEnum(this MetagameRarityType rarity)
    {
        if (rarity is >= MetagameRarityType.Common and <= MetagameRarityType.Legendary)
            return (CharBaseEnum)rarity;

        LogUtils.LogError($"There's no char base enum for {rarity}");
        return CharBaseEnum.None;
    }
}
