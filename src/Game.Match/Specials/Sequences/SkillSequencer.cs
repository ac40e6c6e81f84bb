using Engine.Physics;
using Game.Match.Input;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Runs a player's skill sequence, and stores the targets that its steps have found.</summary>
public sealed partial class SkillSequencer : GameNetworkBehaviour, IGameUpdateObserver
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const int MostTargets = 50;

    private readonly Collider[] _found = new Collider[MostTargets];
    private readonly List<Collider> _targets = new(MostTargets);

    [Field] public PlayerController PlayerController { get; private set; } = null!;

    /// <summary>The component whose object <see cref="JumpToTarget"/> moves the player to.</summary>
    [Field] public GameInputController GameInputController { get; private set; } = null!;
    [Field] private SkillSequence _skillSequence = null!;

    private int _lastTick;
    private bool _executing;

    /// <summary>Called when a step other than the first begins.</summary>
    public Action<ushort>? NotifyStepBegin { get; set; }

    public Action<ushort>? NotifyStepEnd { get; set; }

    /// <summary>Called after the last step, always with 0.</summary>
    public Action<ushort>? NotifyExecutionFinished { get; set; }

    /// <summary>Called when the sequence was ended early, always with 0.</summary>
    public Action<ushort>? NotifyExecutionInterrupted { get; set; }

    public IReadOnlyList<Collider> Targets => _targets;

    /// <summary>Starts the sequence. Has no effect while it is running.</summary>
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

    /// <summary>Makes all objects around the player the targets of the following steps.</summary>
    public void FindTargets(float radius)
    {
        _targets.Clear();
        var count = Physics.OverlapSphere(PlayerController.Transform.Position, radius, _found);
        _targets.AddRange(_found.AsSpan(0, count));
        Array.Clear(_found);
    }

    // Copied, because a sequence stores the state of its run.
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
