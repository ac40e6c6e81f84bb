/*
 * Plays the beaver's log drop and its meal. ShowSpecialAnim handles the drop, with a delayed
 * effect where the log lands. StartEffect and StopEffect react to EatLog: the routine Eat shrinks
 * and hides the pieces in turn, and FinishMeal stops it and clears them away. _eating holds the
 * running routine, so that a new meal, the end of the effect or a reset can stop it.
 */
using System.Numerics;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the beaver: it lifts logs, and gnaws at them with flying chips.</summary>
public sealed partial class BeaverRenderer : CarryingRenderer
{
    private const string Dropped = "Complete";
    private const float SecondsToDrop = 0.25f;
    private const float SecondsToTakeWeapon = 0.45f;

    /// <summary>Share of a piece's length that is left before the last bite removes it.</summary>
    private const float LastBite = 0.3f;

    [Field] private PooledParticleSystem? _chips;

    /// <summary>Pieces of a log that the beaver eats one after the other.</summary>
    [Field] private SceneObject[] _meal = [];

    /// <summary>Effect where a log lands.</summary>
    [Field] private PooledParticleSystem? _thud;

    private Routine _eating;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        // CrateDropController passes this name. With another one, the method logs an error and
        // leaves the animation and the weapon as they are.
        if (properties.Name != Dropped)
        {
            Log.Error("Invalid Argument Name for Beaver Special");
            return;
        }

        IsAimingSpecial = false;
        WeaponObj.SetActive(false);
        base.ShowSpecialAnim(properties);
        // The thud comes after 0.25 seconds and the weapon after 0.45, so the log has landed
        // before the beaver is armed again.
        StartRoutine(Drop());
        Weapons.ShowWeaponObjectAnimated(SecondsToTakeWeapon);
    }

    public override void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        base.StartEffect(effect, durationInSeconds, objects);
        if (effect != EffectType.EatLog)
            return;

        _chips.Begin();
        // Two routines at once would scale and hide the same pieces. The time is split evenly: 3
        // seconds for 6 pieces give 0.5 seconds each.
        StopRoutine(_eating);
        _eating = StartRoutine(Eat(durationInSeconds / _meal.Length));
        Weapons.ForceHideAllWeapons();
        // An end trigger left over from an earlier meal could otherwise end the new animation
        // early.
        ResetTrigger(PassiveEndTrigger);
        PlayState(PassiveStartParam, PassiveLayerIndex);
    }

    public override void StopEffect(EffectType effect, params object[] objects)
    {
        base.StopEffect(effect, objects);
        if (effect != EffectType.EatLog)
            return;

        FinishMeal();
        Weapons.ShowAllWeapons();
        PlayState(EmptyStateParam, PassiveLayerIndex);
    }

    /// <summary>Shows the last bite.</summary>
    public override void ShowPassiveAnim(SpecialProperties properties) => PlayPassiveEnd();

    public override void ResetState()
    {
        base.ResetState();
        FinishMeal();
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        Serve(false);
    }

    private IEnumerable<Wait> Eat(float secondsForPiece)
    {
        Serve(true);
        foreach (var piece in _meal)
        {
            for (var seconds = 0f; seconds < secondsForPiece; seconds += Runtime.Current.Time.Delta)
            {
                // Shrinks the piece along one axis only, from 1 down towards 0.3; halfway through
                // its time it is at 0.65. The rest vanishes when the piece is deactivated.
                piece.Transform.LocalScale = new Vector3(float.Lerp(1, LastBite, seconds / secondsForPiece), 1, 1);
                yield return Wait.NextFrame;
            }

            piece.SetActive(false);
        }
    }

    /// <summary>
    /// ResetState also calls this when no meal is running.
    /// </summary>
    private void FinishMeal()
    {
        _chips.End();
        StopRoutine(_eating);
        Serve(false);
    }

    private void Serve(bool isServed)
    {
        foreach (var piece in _meal)
        {
            piece.SetActive(isServed);
            // Restores the full length when hiding as well as when showing, because an interrupted
            // meal leaves a piece partly shrunk.
            piece.Transform.LocalScale = Vector3.One;
        }
    }

    private IEnumerable<Wait> Drop()
    {
        yield return Wait.Seconds(SecondsToDrop);
        _thud.Begin();
    }
}
