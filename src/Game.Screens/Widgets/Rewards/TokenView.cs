using Engine.Ui;
using Game.Account.Characters;

namespace Game.Screens.Widgets;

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
