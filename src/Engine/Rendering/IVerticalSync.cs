namespace Engine.Rendering;

/// <summary>Lets each picture wait until the display begins a new one.</summary>
public interface IVerticalSync
{
    /// <summary>How many pictures of the display each of the program's stays for; 0 shows it at once. What the display cannot do changes nothing.</summary>
    int Interval { get; set; }
}
