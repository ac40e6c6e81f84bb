namespace Game.Match.Movement;

/// <summary>
/// Protection against speed hacks: the server lets a player take only one
/// step for each tick that passes, even if many steps arrive at once.
/// </summary>
/// <remarks>A few steps may be saved up, as the network can delay them. Steps saved beyond that, or during a stun, are lost.</remarks>
[Reusable]
internal sealed partial class StepAllowance
{
    private const int MostStepsSaved = 4;
    private const int MostStepsInTick = 2;

    private int _saved = MostStepsSaved;
    private int _inTick;

    /// <param name="isLocked">Whether the player cannot walk.</param>
    /// <param name="hasStep">Whether a step for this tick has arrived early and was already taken.</param>
    public void BeginTick(bool isLocked, bool hasStep)
    {
        _saved = isLocked ? 0 : Math.Min(_saved + 1, MostStepsSaved);
        _inTick = hasStep ? 1 : 0;
    }

    /// <param name="isEarly">Whether the step is for a later tick.</param>
    public bool Allows(bool isEarly) => _saved > 0 && (isEarly || _inTick < MostStepsInTick);

    /// <inheritdoc cref="Allows"/>
    public void Take(bool isEarly)
    {
        _saved--;
        if (!isEarly)
            _inTick++;
    }
}
