using System.Numerics;
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Loadouts;

/// <summary>
/// Animates copies of items between a collection and the places for them. While the player chooses a place, the copy waits in the middle,
/// and the rest of the screen is dark.
/// </summary>
/// <remarks>It lies above the collection and below the places.</remarks>
public sealed partial class LoadoutSelectionView : UiBehaviour, IOpened
{
    private const float SecondsToMove = 0.3f, SecondsBack = 0.2f, WaitingScale = 1.4f;

    [Part] private CanvasGroup _overlay = null!;

    /// <summary>The position at which the copy waits.</summary>
    [Part] private RectTransform _rest = null!;

    /// <summary>The parent of flying copies, above everything else.</summary>
    [Field] private RectTransform _flying = null!;

    private CellView? _source;
    private CellView? _copy;

    /// <summary>Raised when the player taps beside the places.</summary>
    [Field] public ObjectEvent OnCancel { get; private set; } = new();

    bool IOpened.IsOpen => _copy.Exists();

    void IOpened.Close() => OnCancel.Invoke();

    /// <summary>Lets a copy of an item wait until the player has chosen a place.</summary>
    public void StartSwapItemsState(CellView cell)
    {
        DropCopy();
        (_source, var copy) = (cell, Clone(cell));
        _copy = copy;
        SetOpacity(cell, 0);
        _overlay.SceneObject.SetActive(true);
        _overlay.Alpha = 0;
        _overlay.TweenFade(1, SecondsToMove).Ease(Ease.OutSine).For(_overlay);
        copy.RectTransform.TweenScale(WaitingScale, SecondsToMove).For(copy);
        copy.RectTransform.TweenMove(_rest.Position, SecondsToMove).For(copy).OnComplete(() => copy.SetShakeAnimation(true));
    }

    /// <summary>Lets the waiting copy fly to the chosen place.</summary>
    public void SwapItems(CellView place)
    {
        var copy = _copy;
        if (!copy.Exists())
            return;

        _copy = null;
        copy.SetShakeAnimation(false);
        HideOverlay();
        SetOpacity(_source, 1);
        Land(copy, place, SecondsToMove, isResting: false);
    }

    /// <summary>Lets the waiting copy fly back to its origin.</summary>
    public void CancelSwapItems()
    {
        var copy = _copy;
        if (!copy.Exists())
            return;

        _copy = null;
        copy.SetShakeAnimation(false);
        HideOverlay();
        if (_source.Exists())
            Land(copy, _source, SecondsBack, isResting: true);
        else
            copy.SceneObject.Destroy();
    }

    public void FillEmptySlot(CellView cell, CellView place) => Land(Clone(cell), place, SecondsToMove, isResting: false);

    protected override void OnDisable() => DropCopy();

    [Handler] private void Cancel() => OnCancel.Invoke();

    private static void SetOpacity(CellView? cell, float alpha)
    {
        if (cell.Exists() && cell.GetComponent<CanvasGroup>() is { } group)
            group.Alpha = alpha;
    }

    /// <param name="isResting">Whether the content of the place has not changed, so that it appears without a bounce.</param>
    private static void Land(CellView copy, CellView place, float seconds, bool isResting)
    {
        SetOpacity(place, 0);
        var scale = FindScaleAround(place) / FindScaleAround(copy);
        copy.RectTransform.TweenScale(scale * place.RectTransform.Size.Y / copy.RectTransform.Size.Y, seconds).For(copy);
        copy.RectTransform.TweenMove(place.Transform.Position, seconds).Ease(Ease.OutQuad).For(copy).OnComplete(() =>
        {
            SetOpacity(place, 1);
            if (!isResting && place.Exists())
                place.AnimPunchScale(-1.5f);

            copy.SceneObject.Destroy();
        });
    }

    private static float FindScaleAround(CellView cell) => cell.GetComponentInParent<IEnlarging>()?.Scale ?? 1;

    private CellView Clone(CellView cell)
    {
        var made = cell.SceneObject.Instantiate(_flying.SceneObject);
        Bindings.Share(cell.SceneObject, made);
        var copy = made.GetComponent<CellView>()!;
        var place = copy.RectTransform;
        (place.AnchorMin, place.AnchorMax, place.Pivot, place.SizeDelta) = (new Vector2(0.5f), new Vector2(0.5f), new Vector2(0.5f), cell.RectTransform.Size);
        place.Position = cell.Transform.Position;
        copy.ShouldBlockClick = true;
        if (copy.GetComponent<CanvasGroup>() is { } group)
            (group.Alpha, group.BlocksRaycasts) = (1, false);

        return copy;
    }

    private void HideOverlay() => _overlay.TweenFade(0, SecondsBack).Ease(Ease.OutQuad).For(_overlay).OnComplete(() => _overlay.SceneObject.SetActive(false));

    private void DropCopy()
    {
        if (_copy.Exists())
            _copy.SceneObject.Destroy();

        SetOpacity(_source, 1);
        (_copy, _source) = (null, null);
    }
}
