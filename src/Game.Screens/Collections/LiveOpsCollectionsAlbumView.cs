using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Screens.Collections;

/// <summary>An open book. To turn a leaf, the old page folds towards the spine, and the new one unfolds on the other side.</summary>
public sealed partial class LiveOpsCollectionsAlbumView : UiBehaviour
{
    private const float TurnSeconds = 0.46f;

    /// <summary>The sound of cards from a pack, which also fits paper.</summary>
    private const SoundType Rustle = SoundType.ChestUp;

    /// <summary>How much a leaf darkens while it stands upright, from 0 to 1.</summary>
    private const float Shade = 0.34f;

    [Part] private LiveOpsCollectionsPageView _left = null!;
    [Part] private LiveOpsCollectionsPageView _right = null!;
    [Part] private LiveOpsCollectionsPageView _nextLeft = null!;
    [Part] private LiveOpsCollectionsPageView _nextRight = null!;

    public bool IsTurning { get; private set; }

    /// <summary>Opens the book at a page, without animation.</summary>
    public void Show(AlbumPage page)
    {
        (_left.Page, _right.Page) = (page, page);
        _nextLeft.SceneObject.SetActive(false);
        _nextRight.SceneObject.SetActive(false);
    }

    /// <summary>Turns to other pages. Until that ends, no other pages can be opened.</summary>
    /// <param name="isBack">Whether the new pages come before the present ones.</param>
    public async Task Turn(AlbumPage page, bool isBack)
    {
        IsTurning = true;
        try
        {
            (_nextLeft.Page, _nextRight.Page) = (page, page);
            var (folding, unfolding, below, covered) = isBack ? (_left, _nextRight, _nextLeft, _right) : (_right, _nextLeft, _nextRight, _left);
            below.Open(1, 0);
            unfolding.SceneObject.SetActive(false);
            covered.Transform.SetAsLastSibling();
            folding.Transform.SetAsLastSibling();
            unfolding.Transform.SetAsLastSibling();
            SoundsManager.Play(Rustle, SceneObject);
            Tween.Value(0, 1, TurnSeconds, part => Fold(folding, unfolding, part)).Ease(Ease.InOutSine).For(this);
            await GameTask.Delay(TurnSeconds);
            if (!this.Exists())
                return;

            Tween.Kill(this, complete: true);
            unfolding.Open(1, 0);
            covered.SceneObject.SetActive(false);
            (_left, _right, _nextLeft, _nextRight) = (_nextLeft, _nextRight, _left, _right);
        }
        finally
        {
            IsTurning = false;
        }
    }

    private static void Fold(LiveOpsCollectionsPageView folding, LiveOpsCollectionsPageView unfolding, float part)
    {
        if (part < 0.5f)
        {
            folding.Open(MathF.Cos(part * MathF.PI), Shade * 2 * part);
            return;
        }

        folding.SceneObject.SetActive(false);
        unfolding.Open(-MathF.Cos(part * MathF.PI), Shade * 2 * (1 - part));
    }
}

/// <summary>One side of the open album. Its pivot is the spine.</summary>
public sealed partial class LiveOpsCollectionsPageView : UiBehaviour
{
    private const float Thinnest = 0.001f;

    [Part] private CanvasGroup _shade = null!;

    [Bind] public partial AlbumPage? Page { get; set; }

    /// <param name="width">From 0 for upright to 1 for flat.</param>
    /// <param name="shade">From 0 for no shadow.</param>
    public void Open(float width, float shade)
    {
        if (!SceneObject.ActiveSelf)
            SceneObject.SetActive(true);

        RectTransform.LocalScale = new Vector3(MathF.Max(width, Thinnest), 1, 1);
        _shade.Alpha = shade;
    }
}

/// <summary>A card, or its empty place: <c>&lt;LiveOpsCollectionsCardView card="{this}"/&gt;</c>.</summary>
public sealed partial class LiveOpsCollectionsCardView : UiBehaviour
{
    [Bind] public partial AlbumCard? Card { get; set; }
}

/// <summary>The cards of a set, or their picture once the set is complete: <c>&lt;LiveOpsCollectionsSetView set="{this}"/&gt;</c>.</summary>
public sealed partial class LiveOpsCollectionsSetView : UiBehaviour
{
    [Bind] public partial AlbumSet? Set { get; set; }
}

/// <summary>
/// The whole picture of a set, with the animals of the cards that the player has: <c>&lt;CollectionPictureView set="{this}"/&gt;</c>.
/// </summary>
public sealed partial class CollectionPictureView : UiBehaviour
{
    /// <summary>Width in which the picture is designed.</summary>
    private const float Width = 688;

    [Part] private RectTransform _scene = null!;

    [Bind] public partial AlbumSet? Set { get; set; }

    /// <summary>Scales the picture to the width of its frame, which cuts off the rest at the top.</summary>
    protected override void Awake() => _scene.LocalScale = new Vector3(RectTransform.Size.X / Width);
}

/// <summary>The heading above the sets of a chapter, with the reward for completing it.</summary>
public sealed partial class LiveOpsCollectionsChapterView : UiBehaviour
{
    [Bind] public partial AlbumPage? Page { get; set; }
}
