using System.Globalization;
using Engine.Ui;
using Game.Account.Characters;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>Shows anything that a player gets: <c>&lt;RewardView reward="{this}"/&gt;</c>.</summary>
public sealed partial class RewardView : UiBehaviour
{
    [Dependency] private partial RewardPictures Pictures { get; }

    [Bind] public partial Reward? Reward { get; set; }

    [Bind] public Sprite? Picture => Reward == null ? null : Pictures.Find(Reward);
    [Bind] public PanelLook Look => Pictures.FindLook((MetagameRarityType)(Reward?.Rarity ?? 0));

    /// <summary>How much there is of it; the numbers of skins and of single things are none.</summary>
    [Bind]
    public string Amount => Reward switch
    {
        null or { Category: RewardCategory.Skin or RewardCategory.Character or RewardCategory.Chest or RewardCategory.UnlockFeature } or { Amount: 0 } => "",
        { Category: RewardCategory.CurrencyBoost } => $"+%{Reward.Amount}",
        _ => "x" + Reward.Amount.ToString("N0", CultureInfo.InvariantCulture),
    };
}

/// <summary>The picture of something that tokens improve, in the frame of its rarity.</summary>
public sealed partial class TokenView : UiBehaviour
{
    [Dependency] private partial RewardPictures Pictures { get; }

    [Bind] public partial Sprite? Picture { get; set; }

    /// <summary>Shown as long as there is no picture.</summary>
    [Bind] public partial Sprite? Fallback { get; set; }

    [Bind] public partial MetagameRarityType Rarity { get; set; }

    [Bind] public PanelLook Look => Pictures.FindLook(Rarity);
    [Bind] public bool HasPicture => Picture.Exists();
}
