namespace Game.Match.Simulation;

/// <summary>Puts a component on clients' copies of networked objects that have another one, to show or sound what that does.</summary>
public abstract class ShowsAttribute : ClassAttribute<Component>
{
    /// <summary>The component that is shown.</summary>
    public abstract Type Shown { get; }

    /// <summary>How long the copy stays when the server has taken its object away, for what it struck up to fade.</summary>
    public float FadingSeconds { get; init; }
}

/// <inheritdoc/>
public sealed class ShowsAttribute<TShown> : ShowsAttribute where TShown : class
{
    public override Type Shown => typeof(TShown);
}
