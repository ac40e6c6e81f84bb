namespace Backend.Hosting;

/// <summary>A request that only servers with cheats enabled answer. Its handler takes this as its only constructor argument.</summary>
internal sealed record Cheat(Visit Visit);
