using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>A step that takes something from its player, until a later one gives it back.</summary>
internal interface IHoldingStep
{
    HeldThing Held { get; }

    /// <summary>Does what the later step would have done.</summary>
    void GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance);
}

/// <summary>Something that can be taken from a player; the step that gives it back names the same.</summary>
/// <param name="Kind">Tells it from other things.</param>
/// <param name="Number">Tells it from others of its kind.</param>
/// <param name="IsCounted">As often as it is taken, it has to be given back.</param>
internal readonly record struct HeldThing(object Kind, int Number = 0, bool IsCounted = false);

/// <summary>What a run of an ability has taken from its player, who gets it back when an error ends the run.</summary>
internal sealed class AbilityHoldings
{
    private readonly List<(HeldThing Thing, IHoldingStep TakenBy)> _held = [];

    /// <summary>Notes what a step does.</summary>
    /// <param name="step">The step.</param>
    /// <param name="isTaken">It takes; otherwise it gives back.</param>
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

    /// <summary>Gives everything back, the last thing first.</summary>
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
