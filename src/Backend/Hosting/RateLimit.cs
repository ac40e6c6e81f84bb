namespace Backend.Hosting;

/// <summary>How often somebody may do something: all of it at once, and then as much again over so many seconds.</summary>
public readonly record struct RateLimit(int Most, double Seconds);
