/*
 * Turns the answer of a subclass's IfTest into the steps that follow. OnEnter has to run first, as
 * it stores the run from which IfTest reads its inputs. GetNext then tests, writes the answer to
 * the graph and picks the port.
 */
namespace Game.Match.Abilities;

/// <summary>Branches by a test. The test runs when the step ends.</summary>
public abstract partial class IfTestNode : SingleExecutionAbilityNode
{
    [Kept] private List<int>? _next;

    [Field(Alias = "otherwise")] public AbilityFlowPort OutputPortFalse { get; set; } = AbilityFlowPort.Unwired;

    /// <summary>Steps that follow in both cases, after those of the branch.</summary>
    [Field(Alias = "always")] public AbilityFlowPort OutputPortAny { get; set; } = AbilityFlowPort.Unwired;

    [Field(Alias = "result")] public OutputDataPort<bool> BoolOut { get; set; } = OutputDataPort<bool>.Unwired;

    protected IAbilityInstance AbilityInstance { get; private set; } = null!;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => AbilityInstance = abilityInstance;

    public override IReadOnlyList<int> GetNext(IAbilityInstance abilityInstance)
    {
        var result = IfTest();
        abilityInstance.SetData(BoolOut, result);
        var branch = (result ? OutputPort : OutputPortFalse).Connections;
        if (OutputPortAny.Connections.Count == 0)
            return branch;

        // The list is reused, so a result holds only until the next call. A branch of [4] and an
        // always port of [7] give [4, 7], and the ports' own lists stay unchanged.
        _next ??= [];
        _next.Clear();
        _next.AddRange(branch);
        _next.AddRange(OutputPortAny.Connections);
        return _next;
    }

    protected abstract bool IfTest();
}
