using System.Numerics;
using Engine.Animation;
using Engine.Sculpting;
using Engine.Ui;

namespace Game.Metagame.Collections;

/// <summary>The picture that all cards of a set make together, composed from layers: a land, somebody on each card, and what grows before them.</summary>
public sealed partial class CollectionPicture : DataAsset
{
    /// <summary>As wide as all cards beside each other.</summary>
    [Field] public Sprite? Land { get; set; }

    [Field] public Sprite? Front { get; set; }

    /// <summary>One for each card, in their order.</summary>
    [Field] public List<CollectionFigure> Figures { get; set; } = [];
}

/// <summary>Somebody on a card.</summary>
public sealed partial class CollectionFigure
{
    /// <summary>Enough for a card that nearly fills the screen's height, and little enough to keep a whole album.</summary>
    private const int Pixels = 320;

    [Field] public partial Model? Model { get; set; }

    [Field] public AnimationClip? Pose { get; set; }

    /// <summary>Where he is, from the middle of his card's lower edge.</summary>
    [Field] public Vector2 At { get; set; } = new(0, -18);

    /// <summary>How high his picture is.</summary>
    [Field] public float Size { get; set; } = 212;

    [Field] public bool LooksBack { get; set; }

    public Sprite? Picture => Model is var model && model.Exists() ? model.PictureOf(Pose, ModelView.Figure, Pixels) : null;

    public Sprite? Face => Model is var model && model.Exists() ? (Sprite?)model.FindPart(nameof(ModelView.Face)) : null;
}
