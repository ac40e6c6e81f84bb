/*
 * Hands the invisibility special to the cloak and draws the tongue toward the item that
 * AttractController holds. StartEffect and StopEffect only flip _isReaching for the tongue;
 * LateUpdate does the drawing and needs both that flag and an existing item. The tongue is
 * therefore pulled in once the item vanishes, the animal dies or the state is reset.
 */
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the chameleon: it loses its colours, and its tongue pulls items.</summary>
public sealed partial class ChameleonRenderer : CharacterRenderer
{
    private const string Invisibility = "Invisibility";
    private const float SecondsToReach = 0.09f;

    [Field] private Cloak _cloak = null!;
    [Field] private Tongue _tongue = null!;

    /// <summary>Effect while the chameleon is invisible.</summary>
    [Field] private PooledParticleSystem? _activeVfx;

    private AttractController? _attraction;
    private bool _isReaching;
    private float _reach;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        // Other specials get neither the cloak nor the base animation.
        if (properties.Name != Invisibility)
            return;

        base.ShowSpecialAnim(properties);
        _activeVfx.Begin();
        _cloak.PutOn(properties);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name == Invisibility)
            _cloak.TakeOff(properties);
    }

    public override void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        base.StartEffect(effect, durationInSeconds, objects);
        if (effect == EffectType.Tongue)
            _isReaching = true;
    }

    public override void StopEffect(EffectType effect, params object[] objects)
    {
        base.StopEffect(effect, objects);
        if (effect == EffectType.Tongue)
            _isReaching = false;
    }

    public override void ResetState()
    {
        base.ResetState();
        _cloak.Drop();
        _isReaching = false;
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        if (!_attraction.Exists())
            _attraction = GetComponentInParent<AttractController>();

        var fetched = _isReaching && !IsDead && _attraction.Exists() ? _attraction.AttractingObject : null;
        if (!fetched.Exists())
        {
            // Makes the next pull start from the mouth again.
            _reach = 0;
            _tongue.PullIn();
            return;
        }

        // Grows by the frame's share of 0.09 seconds: at 0.03 seconds a frame it is a third, two
        // thirds, then 1, where Min holds it on the item.
        _reach = MathF.Min(_reach + Runtime.Current.Time.Delta / SecondsToReach, 1);
        _tongue.Reach(System.Numerics.Vector3.Lerp(_tongue.Mouth, fetched.Transform.Position with { Y = 0.3f }, _reach));
    }
}
