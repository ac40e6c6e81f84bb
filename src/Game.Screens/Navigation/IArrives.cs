using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>A part of a page without which there would be little to see, and which takes a moment to come. The page before stays in sight that long.</summary>
public interface IArrives
{
    bool HasArrived { get; }
}

/// <summary>Belongs to whatever says that something is on its way: as long as that shows, the page still has to come.</summary>
public sealed partial class Awaited : UiBehaviour, IArrives
{
    bool IArrives.HasArrived => false;
}
