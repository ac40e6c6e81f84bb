/*
 * Runs the steps in list order for one SkillSequencer, which calls Tick from its UpdateLoop.
 * BeginExecution stores the sequencer and enters step 0. Each Tick then runs the current action
 * and moves on by at most one step.
 */
namespace Game.Match.Specials;

/// <summary>A skill as a sequence of steps. Each sequencer runs its own copy.</summary>
public sealed partial class SkillSequence : DataAsset
{
    [Field] private List<SkillElement> _skillElements = [];

    private SkillSequencer? _executor;
    private ushort _currentStep;
    private ISkillElement? _currentSkill;

    public void BeginExecution(SkillSequencer sequencer)
    {
        _executor = sequencer;
        _currentStep = 0;
        // The list must hold at least one step, as EnterStep reads it without a check.
        EnterStep();
    }

    /// <summary>Runs the current step once, and continues with the next one when it is finished.</summary>
    public void Tick(int tickDelta)
    {
        if (!_executor.Exists())
            return;

        if (_currentSkill is { } skill)
        {
            skill.Execute(_executor, _skillElements[_currentStep].Parameters, tickDelta);
            // ShouldExit alone decides when the step ends, even if Execute returned false.
            if (!skill.ShouldExit())
                return;
        }

        NextStep(_executor);
    }

    /// <summary>Ends the sequence early.</summary>
    public void AbortExecution()
    {
        if (!_executor.Exists())
            return;

        _executor.FinishExecute();
        _executor.NotifyStepEnd?.Invoke(_currentStep);
        _executor.NotifyExecutionInterrupted?.Invoke(0);
    }

    private void NextStep(SkillSequencer executor)
    {
        executor.NotifyStepEnd?.Invoke(_currentStep);
        _currentStep++;
        if (_currentStep < _skillElements.Count)
        {
            EnterStep();
            executor.NotifyStepBegin?.Invoke(_currentStep);
            return;
        }

        // The order matters: the sequencer still counts as executing while this handler runs, so
        // an Execute call in it has no effect, and clearing _executor below cannot wipe a new run.
        executor.NotifyExecutionFinished?.Invoke(0);
        executor.FinishExecute();
        _executor = null;
    }

    private void EnterStep()
    {
        _currentSkill = _skillElements[_currentStep].SkillScript;
        _currentSkill?.Initialize();
    }
}
