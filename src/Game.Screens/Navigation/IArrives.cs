using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>An essential part of a page that takes a moment to load. The picture of the page before stays on the screen until it has arrived.</summary>
public interface IArrives
{
    bool HasArrived { get; }
}

/// <summary>Marks a loading indicator: as long as it shows, the page counts as not yet arrived.</summary>
public sealed partial class Awaited : UiBehaviour, IArrives
{
    bool IArrives.HasArrived => false;
}
