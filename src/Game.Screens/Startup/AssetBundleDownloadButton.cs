/*
 * Polls the asset system once a second while a download is pending, eases the shown progress
 * towards each answer, and at the end marks the button complete or hides it. Follow starts in
 * OnEnable and writes Stats and IsComplete, whose change hooks call Explain to refresh the
 * tooltip's text. A click toggles that tooltip, and a drag hides it. Setup has to supply the
 * restart action before the tooltip opens, since ShowTooltip hands it to the content.
 */
using System.Numerics;
using Engine.Ui;
using Game.Platform.Assets;
using Game.Screens.Widgets;

namespace Game.Screens.Startup;

/// <summary>Shows the progress of the assets' download. The player can drag the button anywhere, and restart the game once all assets have arrived.</summary>
public sealed partial class AssetBundleDownloadButton : UiBehaviour, IPointerClickHandler
{
    [Dependency] private partial IAssetSystem AssetSystem { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const float PollingPeriodInSeconds = 1;
    private const float ProgressSeconds = 0.5f;
    private const int BytesShift = 20;

    private TooltipView? _tooltip;
    private AssetBundleTooltipContent? _explanation;
    private Tween _filling;
    private Action? _restart;

    /// <summary>The progress from 0 to 1.</summary>
    [Bind] public partial float Progress { get; set; }

    [Bind] public partial DownloadStats Stats { get; set; }
    [Bind] public partial bool IsComplete { get; set; }
    /// <summary>
    /// The small addition keeps a product that rounding leaves just below a whole number, say
    /// 56.99999, from being cut to 56, while 0.999 still shows 99.
    /// </summary>
    [Bind] public string Percentage => Localize("percentage_value", (int)(Progress * 100 + 0.001f));

    public void Setup(Action restart) => _restart = restart;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (GetComponent<DraggableComponent>() is { Dragging: true })
            return;

        if (_tooltip.Exists() && _tooltip.Showing)
            _tooltip.Hide();
        else
            ShowTooltip();
    }

    protected override void Start()
    {
        if (GetComponent<DraggableComponent>() is not { } draggable)
            return;

        draggable.Setup(RectTransform, RectTransform.Parent as RectTransform);
        draggable.OnStartDragging.Add(HideTooltip);
    }

    protected override void OnEnable()
    {
        if (!IsComplete)
            StartRoutine(Follow());
    }

    protected override void OnDisable() => HideTooltip();

    /// <summary>Destroys the tooltip, which lies beside the button and not inside it.</summary>
    protected override void OnDestroy()
    {
        if (_tooltip.Exists())
            _tooltip.SceneObject.Destroy();
    }

    private IEnumerator<Wait> Follow()
    {
        do
        {
            yield return Wait.Seconds(PollingPeriodInSeconds);
            Stats = AssetSystem.GetGlobalDownloadStats();
            // The old tween has to end first, or two would write Progress at once. The new one
            // starts from the value on screen, so the bar does not jump.
            _filling.Kill();
            _filling = Tween.Value(Progress, Stats.Progress, ProgressSeconds, value => Progress = value).For(this);
        }
        while (Stats.IsPending);

        // After a failed download there is nothing new to restart for.
        if (Stats.Total == 0)
        {
            SceneObject.SetActive(false);
            yield break;
        }

        // Gives the last tween, which takes half a second, time to fill the bar before the button
        // turns complete.
        yield return Wait.Seconds(PollingPeriodInSeconds);
        IsComplete = true;
    }

    private void Explain()
    {
        // The change hooks also run before the first click, when there is no content to fill.
        if (!_explanation.Exists())
            return;

        // Shifting by 20 bits divides by 1,048,576 and rounds down, so 5,000,000 becomes 4.
        var (downloaded, total) = (Stats.Downloaded >> BytesShift, Stats.Total >> BytesShift);
        (_explanation.Progress, _explanation.IsComplete) = (Localize("asset_bundle_download_progress", downloaded, total), IsComplete);
    }

    partial void OnStatsChanged() => Explain();
    partial void OnIsCompleteChanged() => Explain();

    private void HideTooltip()
    {
        if (_tooltip.Exists())
            _tooltip.Hide();
    }

    private void ShowTooltip()
    {
        if (!_tooltip.Exists())
            _tooltip = Assets.Load<TooltipView>()!.SceneObject.Instantiate(Transform.Parent!.SceneObject).GetComponent<TooltipView>()!;

        _explanation = _tooltip.SetContent(Assets.Load<AssetBundleTooltipContent>()!, content => content.OnClickRestart = _restart);
        Explain();
        _tooltip.Show(RectTransform, FindRoom(), autoClose: false);
    }

    /// <summary>Returns the side of the button with most room for the tooltip.</summary>
    private AnchorType FindRoom()
    {
        var room = ((RectTransform)Transform.Parent!).Size / 2;
        var place = new Vector2(Transform.LocalPosition.X, Transform.LocalPosition.Y);
        // Distance to the nearer edge on each axis, for a position measured from the parent's
        // centre. In a parent of 1000 by 600, a button at (400, 100) has (100, 200) free. The
        // sideways gap is smaller and X is positive, so the tooltip goes left, away from that
        // edge.
        var free = room - Vector2.Abs(place);
        return free.Y <= free.X ? place.Y < 0 ? AnchorType.Top : AnchorType.Bottom : place.X < 0 ? AnchorType.Right : AnchorType.Left;
    }
}

/// <summary>The text of the download button's tooltip.</summary>
public sealed partial class AssetBundleTooltipContent : UiBehaviour
{
    [Bind] public partial string Progress { get; set; } = "";
    [Bind] public partial bool IsComplete { get; set; }

    public Action? OnClickRestart { get; set; }

    [Handler] private void ClickRestart() => OnClickRestart?.Invoke();
}
