/*
 * Checks the nodes from which the decisions of bots are composed, by what they answer and by how
 * many steps they take. Step always succeeds and counts in _done, and Refusal fails without taking
 * its step, so each combination has a known answer and count. A server without clients supplies
 * the runtime and the ticks; its scope is entered in the constructor and left before the world is
 * disposed.
 */
using Game.Match.Bots;

namespace Game.Match.Tests.Bots;

public sealed class BehaviourTreeTests : IDisposable
{
    private readonly MatchWorld _world = new(clients: 0);
    private readonly Runtime.Scope _scope;
    private int _done;

    public BehaviourTreeTests() => _scope = _world.Server.Runtime.Enter();

    private Node Step => new ActionNode(() => _done++);

    private Node Refusal => new ConditionNode(() => false, Step);

    public void Dispose()
    {
        _scope.Dispose();
        _world.Dispose();
    }

    [Fact]
    public void Steps_decide_which_others_are_taken()
    {
        (Node Node, bool Answer, int Done)[] cases =
        [
            (new SelectorNode(Refusal, Step, Step), true, 1),
            (new SelectorNode(Refusal, Refusal), false, 0),
            (new SequenceNode(Step, Refusal, Step), false, 1),
            (new SequenceNode(Step, new SucceederNode(Refusal), Step), true, 2),
            (new RunAllNodes(Refusal, Step, Refusal, Step), true, 2),
            (new ConditionNode(() => true, Refusal), true, 0),
            (new RandomNode(0, Step), false, 0),
            (new RandomNode(1, Refusal), true, 0),
        ];
        // The tuple is evaluated from left to right, so Run has finished before _done is read. The
        // index only serves to name the failing case.
        Assert.All(cases, (expected, index) =>
        {
            _done = 0;
            Assert.Equal((index, expected.Answer, expected.Done), (index, expected.Node.Run(), _done));
        });
    }

    /// <summary>
    /// A 0 in ticks means that the node has not succeeded yet, so one that never does fails the
    /// range check. More than five different ticks show that the waits are spread and bots do not
    /// act in step.
    /// </summary>
    [Fact]
    public void Bots_repeat_themselves_each_at_a_pace_of_its_own()
    {
        var waits = Enumerable.Range(0, 40).Select(_ => new CooldownNode(3, Step)).ToArray();
        var ticks = new int[waits.Length];
        for (var tick = 0; tick < 80; tick++)
        {
            for (var i = 0; i < waits.Length; i++)
            {
                if (waits[i].Run() && ticks[i] == 0)
                    ticks[i] = tick;
            }

            _world.Ticks(1);
        }

        Assert.All(ticks, static tick => Assert.InRange(tick, 55, 72));
        Assert.True(ticks.Distinct().Count() > 5);
    }
}
