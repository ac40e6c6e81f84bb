/*
 * Lets a tween act as a sequence that plays other tweens and callbacks at set places on its own
 * time line. Insert files each step by its start and lengthens Duration; later MoveTo calls
 * MoveSteps with the sequence's new place. MoveSteps first plays out the loops just passed, then
 * RunAsStep or RunBackAsStep gets the place relative to each step's start.
 */
namespace Engine;

internal sealed partial class TweenState
{
    private float _lastPlace;

    public bool IsSequence { get; set; }

    /// <summary>The callback of a step without duration, called when the sequence passes it.</summary>
    public Action? Call { get; set; }

    /// <summary>Whether the tween belongs to a sequence, which advances and ends it.</summary>
    public bool IsStep { get; private set; }

    public List<TweenState> Steps { get; } = [];

    private float Start { get; set; }
    private bool HasCalled { get; set; }

    public void Append(TweenState step) => Insert(Duration, step);

    /// <summary>Adds a step that starts together with the previous one.</summary>
    public void Join(TweenState step) => Insert(_lastPlace, step);

    public void Insert(float at, TweenState step)
    {
        if (!IsSequence)
            throw new InvalidOperationException("Only a sequence has steps.");

        if (step.Loops < 0)
            throw new ArgumentException("An endless tween cannot be a step of a sequence.", nameof(step));

        // From here on, only the sequence advances the step.
        step.IsStep = true;
        // A new Run outdates handles taken earlier. The delay becomes part of Start, so Waited is
        // set as if it had already passed.
        step.Run++;
        step.Start = at + step.Delay;
        step.Waited = step.Delay;
        _lastPlace = at;
        var index = Steps.Count;
        // RunSteps stops at the first step not yet due, so Steps must stay sorted by Start; equal
        // starts keep their order of insertion.
        while (index > 0 && Steps[index - 1].Start > step.Start)
            index--;

        Steps.Insert(index, step);
        // With Duration 2, appending a 1 second step with a delay of 0.5 gives Start 2.5 and
        // Duration 3.5; a following Join still counts from 2.
        Duration = MathF.Max(Duration, step.Start + (float)step.TotalDuration);
    }

    public void AppendPause(float seconds)
    {
        // A Join after a pause starts with the pause, not after it.
        _lastPlace = Duration;
        Duration += seconds;
    }

    private void MoveSteps(int loopBefore, float place, bool isBackwards, bool callbacks)
    {
        for (var loop = loopBefore; loop < Loop && !IsOver; loop++)
        {
            RunSteps(loop, Duration, callbacks);
            if (LoopMode != LoopMode.Yoyo)
                ResetSteps(keepStart: LoopMode == LoopMode.Restart);
        }

        if (isBackwards)
            RunStepsBack(place, callbacks);
        else
            RunSteps(Loop, place, callbacks);
    }

    private void RunSteps(int loop, float place, bool callbacks)
    {
        if (LoopMode == LoopMode.Yoyo && (loop & 1) != 0)
        {
            // Odd loops run in reverse: with Duration 3, place 1 takes the steps back to 2.
            RunStepsBack(Duration - place, callbacks);
            return;
        }

        // A callback may kill the sequence, which clears its steps.
        for (var i = 0; i < Steps.Count && Steps[i].Start <= place + Rounding && !IsOver; i++)
            Steps[i].RunAsStep(place - Steps[i].Start, callbacks);
    }

    private void RunStepsBack(float place, bool callbacks)
    {
        for (var i = Steps.Count - 1; i >= 0 && i < Steps.Count && !IsOver; i--)
            Steps[i].RunBackAsStep(place - Steps[i].Start, callbacks);
    }

    private void RunAsStep(float place, bool callbacks)
    {
        if (Call != null)
        {
            if (HasCalled)
                return;

            HasCalled = true;
            if (callbacks)
                Guard.Run(Call);

            return;
        }

        if (IsComplete)
            return;

        MoveTo(Math.Max(0, place), callbacks);
        // MoveTo sets Elapsed to exactly TotalDuration when it comes within Rounding, so this
        // comparison is reliable.
        if (Elapsed < TotalDuration)
            return;

        // Finish is not called here, because it could kill a step that the next loop needs.
        IsComplete = true;
        if (Completed is { } handler)
            Guard.Run(handler);
    }

    private void RunBackAsStep(float place, bool callbacks)
    {
        if (Call != null)
        {
            if (!HasCalled || place > Rounding)
                return;

            HasCalled = false;
            if (callbacks)
                Guard.Run(Call);
        }
        else if (HasBegun && Elapsed > place && Elapsed > 0)
        {
            // When the sequence returns to 1, a step starting at 2 gets place -1, which is raised
            // to 0.
            IsComplete = false;
            MoveTo(Math.Max(0, place), callbacks);
        }
    }

    private void ResetSteps(bool keepStart)
    {
        // Runs from last to first, so that where steps change the same property, the earliest
        // step's start value is written last and stays.
        for (var i = Steps.Count - 1; i >= 0; i--)
        {
            var step = Steps[i];
            step.HasCalled = false;
            step.IsComplete = false;
            if (step.HasBegun)
                step.Reset(keepStart);
        }
    }

    private void KillSteps()
    {
        for (var i = 0; i < Steps.Count; i++)
            Steps[i].Kill();
    }

    private void ClearSteps()
    {
        Steps.Clear();
        _lastPlace = 0;
        IsSequence = IsStep = false;
        Call = null;
        Start = 0;
        HasCalled = false;
    }
}
