using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>A step that changes its player until a later step restores the change.</summary>
internal interface IHoldingStep
{
    HeldThing Held { get; }

    /// <summary>Does the work of the later step.</summary>
    void GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance);
}

/// <summary>A temporary change to a player. The steps that make and restore it return equal values.</summary>
/// <param name="Kind">Kind of change.</param>
/// <param name="Number">Distinguishes changes of the same kind.</param>
/// <param name="IsCounted">True if the change has to be restored as often as it was made.</param>
internal readonly record struct HeldThing(object Kind, int Number = 0, bool IsCounted = false);

/// <summary>The temporary changes that a run has made to its player. They are restored if an error ends the run.</summary>
internal sealed class AbilityHoldings
{
    private readonly List<(HeldThing Thing, IHoldingStep TakenBy)> _held = [];

    /// <summary>Records that a step makes or restores a change.</summary>
    /// <param name="isTaken">True if the step makes the change, false if it restores it.</param>
    public void Note(IHoldingStep step, bool isTaken)
    {
        var thing = step.Held;
        var place = Find(thing);
        if (!isTaken && place >= 0)
            _held.RemoveAt(place);
        else if (isTaken && (place < 0 || thing.IsCounted))
            _held.Add((thing, step));
    }

    public void Forget() => _held.Clear();

    /// <summary>Restores all changes, the latest first.</summary>
    public void GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        for (var i = _held.Count - 1; i >= 0; i--)
        {
            try
            {
                _held[i].TakenBy.GiveBack(abilitySystem, abilityInstance);
            }
            catch (Exception exception)
            {
                GameCore.Report(exception);
            }
        }

        Forget();
    }

    private int Find(in HeldThing thing)
    {
        for (var i = _held.Count - 1; i >= 0; i--)
        {
            if (_held[i].Thing == thing)
                return i;
        }

        return -1;
    }
}
