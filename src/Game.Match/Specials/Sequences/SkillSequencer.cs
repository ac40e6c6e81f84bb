using Engine.Physics;
using Game.Match.Input;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Runs a player's skill sequence and keeps the targets that its steps found.</summary>
public sealed partial class SkillSequencer : GameNetworkBehaviour, IGameUpdateObserver
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const int MostTargets = 50;

    private readonly Collider[] _found = new Collider[MostTargets];
    private readonly List<Collider> _targets = new(MostTargets);

    [Field] public PlayerController PlayerController { get; private set; } = null!;

    /// <summary>Where it is, the player jumps.</summary>
    [Field] public GameInputController GameInputController { get; private set; } = null!;
    [Field] private SkillSequence _skillSequence = null!;

    private int _lastTick;
    private bool _executing;

    /// <summary>A step other than the first begins.</summary>
    public Action<ushort>? NotifyStepBegin { get; set; }

    public Action<ushort>? NotifyStepEnd { get; set; }

    /// <summary>The last step is over; always told 0.</summary>
    public Action<ushort>? NotifyExecutionFinished { get; set; }

    /// <summary>The run was ended in the middle; always told 0.</summary>
    public Action<ushort>? NotifyExecutionInterrupted { get; set; }

    public IReadOnlyList<Collider> Targets => _targets;

    /// <summary>Starts the sequence unless it is running.</summary>
    public void Execute()
    {
        if (_executing)
            return;

        _executing = true;
        _lastTick = Tick;
        _targets.Clear();
        _skillSequence.BeginExecution(this);
    }

    public void FinishExecute() => _executing = false;

    public void AbortExecution() => _skillSequence.AbortExecution();

    public void UpdateLoop()
    {
        if (!_executing)
            return;

        var tick = Tick;
        var elapsed = tick - _lastTick;
        _lastTick = tick;
        _skillSequence.Tick(elapsed);
    }

    /// <summary>Makes whoever is around the player the targets of the steps that follow.</summary>
    public void FindTargets(float radius)
    {
        _targets.Clear();
        var count = Physics.OverlapSphere(PlayerController.Transform.Position, radius, _found);
        _targets.AddRange(_found.AsSpan(0, count));
        Array.Clear(_found);
    }

    // The asset's copies of a running sequence would stand in each other's way.
    protected override void AwakeCallback()
    {
        if (_skillSequence.Exists())
            _skillSequence = _skillSequence.Copy();
    }

    protected override void OnDestroy()
    {
        if (_skillSequence.Exists())
            _skillSequence.DestroyNow();
    }
}
