using Game.Match.Arena;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Shows each step of the eagle's flight, and how far it sees into bushes.</summary>
[Shows<FlyDiveController>]
public sealed class FlyDiveRendererController : GameBehaviour
{
    private FlyDiveController _dive = null!;
    private bool _isAway;

    private PlayerRenderer? Player => GetComponent<PlayerRendererController>() is { } shown ? shown.Renderer : null;

    protected override void AwakeCallback()
    {
        _dive = GetComponent<FlyDiveController>()!;
        _dive.OnActionCallback += Show;
    }

    protected override void OnDestroy()
    {
        if (_dive.Exists())
            _dive.OnActionCallback -= Show;

        base.OnDestroy();
    }

    private void Show(FlyDiveState state)
    {
        var player = Player;
        if (!player.Exists() || player.Character is not EagleRenderer eagle || !eagle.Exists())
            return;

        switch (state)
        {
            case FlyDiveState.Charging:
                eagle.PlayFlyAnimation();
                break;
            case FlyDiveState.Flying:
                LookIntoBushes(true);
                SetAway(player, true);
                break;
            case FlyDiveState.StartFinishSpecial:
                SetAway(player, false);
                eagle.PlayDiveSpecialAnimation();
                break;
            case FlyDiveState.ForceFinishSpecial:
                LookIntoBushes(false);
                SetAway(player, false);
                eagle.OnForceFinishSpecial();
                break;
            case FlyDiveState.PosSpecial:
                LookIntoBushes(false);
                break;
        }
    }

    /// <summary>Hides the eagle and its label while it is too high to be in the picture.</summary>
    private void SetAway(PlayerRenderer player, bool isAway)
    {
        if (_isAway == isAway)
            return;

        _isAway = isAway;
        player.ForceHidePlayerRenderer(isAway);
        player.ForceHideHudRenderer(isAway);
    }

    private void LookIntoBushes(bool looks)
    {
        if (GetComponent<GrassRingController>() is { } ring)
            ring.AlwaysShown = looks ? VisibilityType.EagleSpecial : VisibilityType.None;
    }
}
