using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Screens.Collections;

/// <summary>An open book. Its leaves turn around the spine: what stood on one side folds away, and the next page unfolds on the other.</summary>
public sealed partial class LiveOpsCollectionsAlbumView : UiBehaviour
{
    private const float TurnSeconds = 0.46f;

    /// <summary>Paper sounds like the cards that come out of a pack.</summary>
    private const SoundType Rustle = SoundType.ChestUp;

    /// <summary>How much a leaf darkens as it stands upright.</summary>
    private const float Shade = 0.34f;

    [Part] private LiveOpsCollectionsPageView _left = null!;
    [Part] private LiveOpsCollectionsPageView _right = null!;
    [Part] private LiveOpsCollectionsPageView _nextLeft = null!;
    [Part] private LiveOpsCollectionsPageView _nextRight = null!;

    public bool IsTurning { get; private set; }

    /// <summary>Opens the book there.</summary>
    public void Show(AlbumPage page)
    {
        (_left.Page, _right.Page) = (page, page);
        _nextLeft.SceneObject.SetActive(false);
        _nextRight.SceneObject.SetActive(false);
    }

    /// <summary>Turns to other pages. Nothing else can be turned meanwhile.</summary>
    /// <param name="isBack">They come before those that show.</param>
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

/// <summary>One side of the open album; its pivot is the spine.</summary>
public sealed partial class LiveOpsCollectionsPageView : UiBehaviour
{
    private const float Thinnest = 0.001f;

    [Part] private CanvasGroup _shade = null!;

    [Bind] public partial AlbumPage? Page { get; set; }

    /// <param name="width">From 0, upright, to 1, flat.</param>
    /// <param name="shade">How dark it is.</param>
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

/// <summary>The cards of a set, or their picture once they are all there: <c>&lt;LiveOpsCollectionsSetView set="{this}"/&gt;</c>.</summary>
public sealed partial class LiveOpsCollectionsSetView : UiBehaviour
{
    [Bind] public partial AlbumSet? Set { get; set; }
}

/// <summary>The whole picture of a set, with those on it whose cards the player has: <c>&lt;CollectionPictureView set="{this}"/&gt;</c>.</summary>
public sealed partial class CollectionPictureView : UiBehaviour
{
    /// <summary>How wide the picture is drawn.</summary>
    private const float Width = 688;

    [Part] private RectTransform _scene = null!;

    [Bind] public partial AlbumSet? Set { get; set; }

    /// <summary>It fills its frame from side to side, and what is too high above is cut off.</summary>
    protected override void Awake() => _scene.LocalScale = new Vector3(RectTransform.Size.X / Width);
}

/// <summary>What stands above the sets of a chapter, with the reward for all of them.</summary>
public sealed partial class LiveOpsCollectionsChapterView : UiBehaviour
{
    [Bind] public partial AlbumPage? Page { get; set; }
}
