namespace Game.Account.Tests;

/// <summary>A random source that gives the same numbers in each run.</summary>
internal sealed class Dice() : Random(1);
