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
    private bool _isLabelHidden;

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
                HideLabel(player, true);
                break;
            case FlyDiveState.StartFinishSpecial:
                HideLabel(player, false);
                eagle.PlayDiveSpecialAnimation();
                break;
            case FlyDiveState.ForceFinishSpecial:
                LookIntoBushes(false);
                HideLabel(player, false);
                eagle.OnForceFinishSpecial();
                break;
            case FlyDiveState.PosSpecial:
                LookIntoBushes(false);
                break;
        }
    }

    private void HideLabel(PlayerRenderer player, bool isHidden)
    {
        if (_isLabelHidden == isHidden)
            return;

        _isLabelHidden = isHidden;
        player.ForceHideHudRenderer(isHidden);
    }

    private void LookIntoBushes(bool looks)
    {
        if (GetComponent<GrassRingController>() is { } ring)
            ring.AlwaysShown = looks ? VisibilityType.EagleSpecial : VisibilityType.None;
    }
}
