/*
 * Plays the dash effect twice on the object it sits on: Setup shows the first, and FixedUpdateLoop
 * shows the second once TicksDuration ticks have passed, then ends the component. OnFall ends it
 * early, without the second effect.
 */
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Shows two dashes. The component removes itself afterwards.</summary>
public sealed class DoubleDashRendererController : GameBehaviour, IGameFixedUpdateObserver, IHealth
{
    private const float SecondsOfDash = 0.2f;

    private DoubleDashProperties _properties;
    private int _startedTick;

    public void Setup(DoubleDashProperties properties)
    {
        (_properties, _startedTick) = (properties, Tick);
        SceneObject.StartSpecial(new SpecialProperties("DoubleDash", Duration: SecondsOfDash));
        PlayDashEffect();
    }

    public void FixedUpdateLoop()
    {
        // Counted from the tick in which Setup ran here, not from the input tick in the
        // properties.
        if (Tick - _startedTick < _properties.TicksDuration)
            return;

        PlayDashEffect();
        End();
    }

    void IHealth.OnFall() => End();

    /// <summary>Disabled at once, because several ticks may run before the component is destroyed.</summary>
    private void End()
    {
        Enabled = false;
        this.Destroy();
    }

    private void PlayDashEffect()
    {
        // Reaches each IEffect on the object, so this class need not know which components draw
        // the dash.
        foreach (var shown in SceneObject.Each<IEffect>())
            shown.StartEffect(EffectType.Dash, 0);
    }
}
