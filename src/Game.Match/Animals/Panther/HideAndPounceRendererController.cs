/*
 * Polls the leap on each update and mirrors it in one ground circle, which is created at the first
 * leap, hidden between leaps and reused for the next.
 */
using Game.Match.Simulation;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Shows on the ground where the panther will land, and fills the circle until it does.</summary>
[Shows<HideAndPounceController>]
public sealed partial class HideAndPounceRendererController : GameBehaviour, IGameUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }

    private static readonly Color Rim = new(1, 1, 1, 0.3f);
    private static readonly Color Threat = new(1, 0, 0, 0.4f);

    private HideAndPounceController _pounce = null!;
    private GroundHint? _circle;

    public void UpdateLoop()
    {
        if (!_pounce.IsJumping)
        {
            if (_circle.Exists())
                _circle.Hide();

            return;
        }

        if (!_circle.Exists())
            _circle = Core.SceneObjectFactory.Instantiate<GroundHint>();

        _circle.ShowCircle(_pounce.Target, _pounce.Radius);
        // Progress is the steps taken over the ticks of the leap, so step 5 of 20 gives 0.25.
        _circle.Paint(Rim, Threat, _pounce.Progress);
    }

    protected override void AwakeCallback() => _pounce = GetComponent<HideAndPounceController>()!;

    protected override void OnDestroy()
    {
        // The circle is missing if the panther never leapt; otherwise it goes together with the
        // component that created it.
        if (_circle.Exists())
            _circle.SceneObject.Destroy();

        base.OnDestroy();
    }
}
