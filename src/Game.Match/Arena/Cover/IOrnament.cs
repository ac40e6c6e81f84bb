namespace Game.Match.Arena;

/// <summary>A component of arenas that only those need who look at them; servers go without.</summary>
public interface IOrnament;
