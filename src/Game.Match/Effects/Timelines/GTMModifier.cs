namespace Game.Match.Effects;

/// <summary>Changes something about its object while the <see cref="GTMMain"/> beside it plays.</summary>
public abstract partial class GTMModifier : Behaviour
{
    private GTMMain? _timeline;

    protected override void Start() => _timeline = GetComponent<GTMMain>();

    protected override void Update()
    {
        if (_timeline is not { IsRunning: true } timeline)
            Rest();
        else
            Apply(timeline, timeline.Refresh());
    }

    /// <param name="timeline">Knows the pose from which all changes start.</param>
    /// <param name="progress">From 0 to 1.</param>
    protected abstract void Apply(GTMMain timeline, float progress);

    /// <summary>Called while the effect does not play.</summary>
    protected virtual void Rest()
    {
    }
}
