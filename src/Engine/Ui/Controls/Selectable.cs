using System.Numerics;

namespace Engine.Ui;

/// <summary>The base class of controls, which can be disabled and react visibly when the mouse points at them and when they are pressed.</summary>
public abstract partial class Selectable : UiBehaviour, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler
{
    /// <summary>Opacity of a disabled control that has a canvas group instead of a separate look for this state.</summary>
    private const float DisabledAlpha = 0.5f;

    /// <summary>The control's own switch, independent of the canvas groups around it.</summary>
    [Field] public partial bool Interactable { get; set; } = true;
    [Field] private PanelLook? _disabledLook;
    [Field] private RectTransform? _face;

    private PanelLook? _enabledLook;
    private float _faceHeight;
    private bool _isPale;

    /// <summary>Whether the mouse points at the control, without having pressed anything elsewhere.</summary>
    private bool _isPointedAt;

    /// <summary>Whether the control and all canvas groups around it are enabled.</summary>
    public bool IsInteractable
    {
        get
        {
            for (Transform? level = Interactable ? Transform : null; level.Exists(); level = level.Parent)
            {
                if (level.SceneObject.GetComponent<CanvasGroup>() is not { Enabled: true } group)
                    continue;

                if (!group.Interactable)
                    return false;

                if (group.IgnoreParentGroups)
                    return true;
            }

            return Interactable;
        }
    }

    public bool IsPressed { get; private set; }

    public void OnPointerEnter(PointerEvent pointer)
    {
        if (pointer.IsHovering)
            SetPointedAt(true);
    }

    public void OnPointerExit(PointerEvent pointer)
    {
        if (pointer.IsHovering)
            SetPointedAt(false);
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (IsInteractable)
            SetPressed(true);
    }

    public virtual void OnPointerUp(PointerEvent pointer) => SetPressed(false);

    protected override void OnEnable() => ShowState();

    protected override void OnDisable()
    {
        SetPressed(false);
        SetPointedAt(false);
    }

    private void SetPointedAt(bool pointedAt)
    {
        if (_isPointedAt == pointedAt)
            return;

        _isPointedAt = pointedAt;
        ShowHovering();
    }

    private void ShowHovering()
    {
        if (GetComponent<Bounce>() is { } bounce)
            bounce.SetHovered(_isPointedAt && IsInteractable);
    }

    private void SetPressed(bool pressed)
    {
        if (IsPressed == pressed)
            return;

        IsPressed = pressed;
        if (GetComponent<Bounce>() is { } bounce)
            bounce.SetPressed(pressed);

        if (GetComponent<Panel>() is not { Look: { } look } panel)
            return;

        panel.PressDepth = pressed ? 0.75f : 0;
        MoveFace(pressed ? look.LipHeight * 0.75f : 0);
    }

    /// <summary>Moves the label of a control down together with its pressed face.</summary>
    private void MoveFace(float depth)
    {
        if (!_face.Exists())
            return;

        _face.AnchoredPosition += new Vector2(0, _faceHeight - depth);
        _faceHeight = depth;
    }

    partial void OnInteractableChanged()
    {
        ShowState();
        if (_isPointedAt)
            ShowHovering();
    }

    /// <summary>Updates the look according to whether the control is enabled.</summary>
    protected virtual void ShowState()
    {
        if (!_disabledLook.Exists())
        {
            if (_isPale == Interactable && GetComponent<CanvasGroup>() is { } group)
                (_isPale, group.Alpha) = (!Interactable, Interactable ? 1 : DisabledAlpha);

            return;
        }

        if (GetComponent<Panel>() is not { } panel)
            return;

        if (Interactable)
            panel.Look = _enabledLook.Exists() ? _enabledLook : panel.Look;
        else if (!ReferenceEquals(panel.Look, _disabledLook))
            (_enabledLook, panel.Look) = (panel.Look, _disabledLook);
    }
}
