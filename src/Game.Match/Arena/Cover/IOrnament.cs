namespace Game.Match.Arena;

/// <summary>A component that only clients need, for display. Servers remove it.</summary>
public interface IOrnament;
