using Game.Account.Routes;
using Protos;

namespace Game.Account.Tutorials;

/// <summary>Stores the player's progress in the tutorial. Before the player has an account, the client itself stores it.</summary>
[Routes("local.playerHandler")]
public interface ITutorialSteps
{
    [Panics] Task<DefaultAnswer> CompleteTutorialStep(DefaultArgs args);
}

/// <summary>Skips the tutorial.</summary>
[Routes("local.cheatsHandler")]
public interface ITutorialSkip
{
    [Panics] Task<DefaultAnswer> CompleteTutorial(DefaultArgs args);
}
