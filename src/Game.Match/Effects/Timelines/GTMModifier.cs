namespace Game.Match.Effects;

/// <summary>Animates a property of its object while the <see cref="GTMMain"/> on the same object plays.</summary>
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

    /// <param name="timeline">Provides the object's original pose.</param>
    /// <param name="progress">Progress from 0 to 1.</param>
    protected abstract void Apply(GTMMain timeline, float progress);

    /// <summary>Called each frame while the effect does not play.</summary>
    protected virtual void Rest()
    {
    }
}
