namespace Game.Match.Movement;

/// <summary>Protection against speed hacks: on the server, lets a player take as many steps as ticks go by, however many of them come at once.</summary>
/// <remarks>The network may hold a few back; who holds back more, or sends steps for the time of a stun, gets nowhere faster.</remarks>
[Reusable]
internal sealed partial class StepAllowance
{
    private const int MostSaved = 4;
    private const int MostInTick = 2;

    private int _saved = MostSaved;
    private int _inTick;

    /// <param name="isLocked">The player cannot walk.</param>
    /// <param name="hasStep">A step for this tick came before it.</param>
    public void BeginTick(bool isLocked, bool hasStep)
    {
        _saved = isLocked ? 0 : Math.Min(_saved + 1, MostSaved);
        _inTick = hasStep ? 1 : 0;
    }

    /// <param name="isEarly">The step is for a later tick.</param>
    public bool Allows(bool isEarly) => _saved > 0 && (isEarly || _inTick < MostInTick);

    /// <inheritdoc cref="Allows"/>
    public void Take(bool isEarly)
    {
        _saved--;
        if (!isEarly)
            _inTick++;
    }
}
