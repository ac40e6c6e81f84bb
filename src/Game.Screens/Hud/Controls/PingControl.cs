using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Teams;

namespace Game.Screens.Hud;

/// <summary>
/// Lets a player mark a place for the team: by dragging from the control to the
/// place, or by a key or the middle mouse button for the place under the mouse.
/// </summary>
public sealed partial class PingControl : UiBehaviour, IPointerDownHandler, IPossibleDragHandler, IDragHandler, IPointerUpHandler, IScreenControl
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial EventSystem Events { get; }

    private const Key PingKey = Key.V;

    /// <summary>Distance of the marked place in front of the player's animal after a mere tap, in world units.</summary>
    private const float LookDistance = 6;

    /// <summary>The visible part of the control, which is hidden without a team.</summary>
    [Part] private SceneObject _body = null!;

    /// <summary>The pin, which follows the finger.</summary>
    [Part] private RectTransform _pin = null!;

    public bool Meets(MouseButton button) => false;

    private TeamInputController? Team =>
        GameCore.Enabled && GameCore.TeamManager is { TeamSize: > 1 } && MainPlayer?.TeamInputHolder.Behaviour is { IsLocalPlayer: true } own && own.Exists() ? own : null;

    public void OnPointerDown(PointerEvent pointer)
    {
    }

    /// <summary>Switches off the threshold for drags, so that the pin follows the smallest movement.</summary>
    public void OnPossibleDrag(PointerEvent pointer) => pointer.UsesDragThreshold = false;

    public void OnDrag(PointerEvent pointer)
    {
        if (CanvasPoints.TryFindLocal(RectTransform, pointer.Position, out var place))
            _pin.AnchoredPosition = place - RectTransform.Rect.Center;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        _pin.AnchoredPosition = Vector2.Zero;
        if (pointer.IsCanceled)
            return;

        if (!CanvasPoints.TryFindLocal(RectTransform, pointer.Position, out var place) || !RectTransform.Rect.Contains(place))
            PointAt(pointer.Position);
        else if (MainPlayer?.Behaviour is var player && player.Exists() && Camera.Main is var camera && camera.Exists())
            PointAt(camera.WorldToScreenPoint(player.Transform.Position + player.Transform.Forward * LookDistance).AsVector2());
    }

    protected override void Update()
    {
        _body.SetActive(Team.Exists());
        if ((Input.WasPressed(PingKey) && !Events.IsTyping) || Input.WasPressed(MouseButton.Middle))
            PointAt(Input.MousePosition);
    }

    private void PointAt(Vector2 screen)
    {
        if (Team is var team && team.Exists() && Camera.Main is var camera && camera.Exists())
            team.WorldRayInput(camera.ScreenPointToRay(screen));
    }
}
