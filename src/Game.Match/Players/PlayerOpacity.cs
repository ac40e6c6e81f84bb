/*
 * Moves Current towards _desired by a limited step in each Update and hands the result to the
 * label, the animal, its particles, the foliage and the effects. HideBody, HideLabel, Reset and a
 * forced Set push their change out at once through a forced Update; a Set without force only
 * stores the target and leaves the movement to the updates that PlayerRenderer.UpdateLoop makes.
 * The two switches replace the value by 0 on its way out and leave Current alone, so a fade goes
 * on beneath them.
 */
using Game.Match.Simulation;

namespace Game.Match.Players;

/// <summary>The opacity of a drawn player, which fades to its target value. Some states hide the player completely.</summary>
internal sealed class PlayerOpacity(PlayerRenderer player, PlayerEffects effects)
{
    /// <summary>
    /// A full fade takes 0.1 seconds: with a Delta of 0.04 the steps from 0 are 0.4, 0.8 and 1, the
    /// last one cut to what is left.
    /// </summary>
    private const float OpacityPerSecond = 10;
    private const float SmallestDifference = 1e-6f;

    private float _desired = 1;
    private SharedSwitch _bodyHidden;
    private SharedSwitch _labelHidden;

    public float Current { get; private set; } = 1;

    /// <param name="force">Whether to apply the opacity at once, without fading.</param>
    public void Set(float opacity, bool force)
    {
        _desired = Math.Clamp(opacity, 0, 1);
        if (!force)
            return;

        Current = _desired;
        Update(force: true);
    }

    /// <summary>Hides the body, or takes this back. Calls are counted.</summary>
    public void HideBody(bool isHidden)
    {
        _bodyHidden.Set(isHidden);
        Refresh();
    }

    /// <inheritdoc cref="HideBody"/>
    public void HideLabel(bool isHidden)
    {
        _labelHidden.Set(isHidden);
        Refresh();
    }

    public void Reset()
    {
        (_desired, Current) = (1, 1);
        (_bodyHidden, _labelHidden) = (default, default);
        Update(force: true);
    }

    public void Update(bool force)
    {
        var character = player.Character;
        // The label is written only in here, so a changed _labelHidden needs force to reach it
        // when no fade is running.
        if (force || MathF.Abs(Current - _desired) > SmallestDifference)
        {
            var step = OpacityPerSecond * Runtime.Current.Time.Delta;
            Current += Math.Clamp(_desired - Current, -step, step);
            player.Label.SetOpacity(_labelHidden.IsOn ? 0 : Current);
        }

        var shown = _bodyHidden.IsOn ? 0 : Current;
        if (character.Exists())
        {
            character.SetOpacity(shown);
            foreach (var effect in character.ParticlesThatShouldHideInGrass)
                effect.UpdateOpacity(shown);
        }

        player.SwayFoliage(shown > 0);
        effects.UpdateOpacity(shown, Current);
    }

    private void Refresh()
    {
        if (player.Character.Exists())
            player.Character.Look.ForceUpdateOpacity();

        Update(force: true);
    }
}
