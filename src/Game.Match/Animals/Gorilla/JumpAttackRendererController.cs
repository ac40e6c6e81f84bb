/*
 * Draws a circle on the ground where the leap on the same object will land, coloured by its
 * progress. It reads everything from JumpAttackController, which must therefore be added first.
 * StopSpecial removes the component, and the circle goes with it.
 */
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Weapons;
using Game.Platform.Interpolation;

namespace Game.Match.Animals;

/// <summary>Shows the place and time of a landing.</summary>
public sealed partial class JumpAttackRendererController : GameBehaviour, ISpecial, IGameUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }

    private static readonly Color Rim = new(1, 1, 1, 0.5f);
    private static readonly Color Threat = new(1, 0, 0, 0.4f);

    private JumpAttackController? _leap;
    private GroundHint? _circle;
    private Vector3Interpolator _target;

    void ISpecial.StopSpecial(SpecialProperties properties)
    {
        if (properties.Name == JumpAttackController.Special)
            this.Destroy();
    }

    public void UpdateLoop()
    {
        if (!_leap.Exists() || !_circle.Exists())
            return;

        // The target is computed anew each time and can jump when an obstacle comes into the way,
        // so the circle follows an interpolated value.
        _target.UpdateValue(_leap.GetTargetPosition());
        _circle.ShowCircle(_target.CurrentValue, _leap.AttackRadius);
        _circle.Paint(Rim, Threat, _leap.GetAttackTimeRate());
    }

    protected override void StartCallback()
    {
        _leap = GetComponent<JumpAttackController>();
        if (!_leap.Exists())
        {
            this.Destroy();
            return;
        }

        _circle = Core.SceneObjectFactory.Instantiate<GroundHint>();
        // Starts at the real target, so the circle doesn't slide in from elsewhere.
        _target = new Vector3Interpolator(_leap.GetTargetPosition());
    }

    protected override void OnDestroy()
    {
        // The circle is an object of its own and would outlive this component.
        if (_circle.Exists())
            _circle.SceneObject.Destroy();

        base.OnDestroy();
    }
}
