using Engine.Ui;
using Game.Account.Characters;

namespace Game.Screens.Widgets;

/// <summary>The picture of an animal or item with tokens, in the frame of its rarity.</summary>
public sealed partial class TokenView : UiBehaviour
{
    [Dependency] private partial RewardPictures Pictures { get; }

    [Bind] public partial Sprite? Picture { get; set; }

    /// <summary>The picture that shows while the real one is missing.</summary>
    [Bind] public partial Sprite? Fallback { get; set; }

    [Bind] public partial MetagameRarityType Rarity { get; set; }

    [Bind] public PanelLook Look => Pictures.FindLook(Rarity);
    [Bind] public bool HasPicture => Picture.Exists();
}
