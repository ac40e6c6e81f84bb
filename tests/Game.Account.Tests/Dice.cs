namespace Game.Account.Tests;

/// <summary>Chance that is the same in each run.</summary>
internal sealed class Dice() : Random(1);
