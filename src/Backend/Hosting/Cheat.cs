namespace Backend.Hosting;

/// <summary>A request that only servers which allow cheats answer. Its handler takes this as its one constructor argument.</summary>
internal sealed record Cheat(Visit Visit);
