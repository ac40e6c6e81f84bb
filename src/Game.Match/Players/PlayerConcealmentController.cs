/*
 * Eases the opacity of a player's character, frame by frame, toward a target taken from how the
 * held viewer's visibility rates him.
 */
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Players;

/// <summary>Shows a player's animal as well as the player of this program can see it. His own fades while it hides.</summary>
[Shows<PlayerRendererController>]
public sealed partial class PlayerConcealmentController : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const float OpacityPerSecond = 6;
    private const float HiddenOwn = 0.6f;
    private const float PartlyHidden = 0.5f;

    private PlayerRendererController _shown = null!;
    private VisibilityController? _visibility;
    private float _opacity = 1;

    protected override void Awake()
    {
        _shown = GetComponent<PlayerRendererController>()!;
        _visibility = GetComponent<VisibilityController>();
    }

    protected override void Update()
    {
        // While one of these is missing the fade pauses, and _opacity keeps its value to go on
        // from later.
        if (MainPlayer == null || !_visibility.Exists() || !_shown.Character.Exists())
            return;

        var step = OpacityPerSecond * Runtime.Current.Time.Delta;
        // The clamp limits the change to one step and lands on the target without overshooting.
        // With a delta of 0.02 s the step is 0.12, so a fade from 1 runs 0.88, 0.76 and so on.
        _opacity += Math.Clamp(FindOpacity(MainPlayer.VisibilityHolder, _visibility) - _opacity, -step, step);
        _shown.Character.SetOpacity(_opacity);
    }

    private static float FindOpacity(GameVisibilityHolder viewer, VisibilityController watched) => viewer.Status(watched) switch
    {
        VisibilityStatus.Visible => 1,
        VisibilityStatus.PartiallyVisible => PartlyHidden,
        _ => viewer.IsSame(watched) ? HiddenOwn : 0,
    };
}
