namespace Engine.Rendering;

/// <summary>Vertical synchronisation: makes each frame wait until the display starts a new picture.</summary>
public interface IVerticalSync
{
    /// <summary>
    /// The number of display refreshes for which each frame is shown; 0 shows it at once. A value that the display does not support is
    /// ignored.
    /// </summary>
    int Interval { get; set; }
}
