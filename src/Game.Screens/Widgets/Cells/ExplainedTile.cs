using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Screens.Widgets;

/// <summary>Base class of tiles that a tap can explain. Only then do they react to the mouse and to presses, as buttons do.</summary>
public abstract partial class ExplainedTile : UiBehaviour, IPointerClickHandler, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler
{
    private Bounce? _bounce;

    /// <summary>Whether a tap explains the tile in a tooltip.</summary>
    [Bind] public partial bool Explains { get; set; }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!Explains)
            return;

        SoundsManager.Play(SoundType.ButtonCommon, SceneObject);
        Explain();
    }

    public void OnPointerEnter(PointerEvent pointer)
    {
        if (Explains && pointer.IsHovering)
            FindBounce().SetHovered(true);
    }

    public void OnPointerExit(PointerEvent pointer)
    {
        if (_bounce.Exists() && pointer.IsHovering)
            _bounce.SetHovered(false);
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (Explains)
            FindBounce().SetPressed(true);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (_bounce.Exists())
            _bounce.SetPressed(false);
    }

    protected abstract void Explain();

    /// <summary>Most tiles are never touched, and do without the component.</summary>
    private Bounce FindBounce() => _bounce.Exists() ? _bounce : _bounce = AddComponent<Bounce>();
}
