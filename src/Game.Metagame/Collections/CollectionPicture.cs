using System.Numerics;
using Engine.Animation;
using Engine.Sculpting;
using Engine.Ui;

namespace Game.Metagame.Collections;

/// <summary>The picture that the cards of a set form together. It has three
/// layers: the landscape, an animal on each card, and plants in front.</summary>
public sealed partial class CollectionPicture : DataAsset
{
    /// <summary>The landscape, as wide as all cards side by side.</summary>
    [Field] public Sprite? Land { get; set; }

    [Field] public Sprite? Front { get; set; }

    /// <summary>One figure for each card, in order.</summary>
    [Field] public List<CollectionFigure> Figures { get; set; } = [];
}

/// <summary>An animal on a card.</summary>
public sealed partial class CollectionFigure
{
    /// <summary>The size of rendered pictures. It suits a card that nearly fills
    /// the screen's height, and still lets a whole album stay in memory.</summary>
    private const int Pixels = 320;

    [Field] public partial Model? Model { get; set; }

    [Field] public AnimationClip? Pose { get; set; }

    /// <summary>The figure's position relative to the middle of the card's lower edge, in pixels.</summary>
    [Field] public Vector2 At { get; set; } = new(0, -18);

    /// <summary>The height of the figure's picture on the card, in pixels.</summary>
    [Field] public float Size { get; set; } = 212;

    [Field] public bool LooksBack { get; set; }

    public Sprite? Picture => Model is var model && model.Exists() ? model.PictureOf(Pose, ModelView.Figure, Pixels) : null;

    public Sprite? Face => Model is var model && model.Exists() ? (Sprite?)model.FindPart(nameof(ModelView.Face)) : null;
}
