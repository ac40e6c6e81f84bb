namespace Game.Match.Simulation;

/// <summary>Adds the component to networked objects on clients, to show another component of these objects or to play its sounds.</summary>
public abstract class ShowsAttribute : ClassAttribute<Component>
{
    /// <summary>The component that is shown.</summary>
    public abstract Type Shown { get; }

    /// <summary>Seconds for which the client keeps an object that the server has removed, so that its effects can fade.</summary>
    public float FadingSeconds { get; init; }
}

/// <inheritdoc/>
public sealed class ShowsAttribute<TShown> : ShowsAttribute where TShown : class
{
    public override Type Shown => typeof(TShown);
}
