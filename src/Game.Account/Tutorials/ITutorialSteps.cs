using Game.Account.Routes;
using Protos;

namespace Game.Account.Tutorials;

/// <summary>Notes how far a player is in the tutorial. Before there is an account, the player's own program does.</summary>
[Routes("local.playerHandler")]
public interface ITutorialSteps
{
    [Panics] Task<DefaultAnswer> CompleteTutorialStep(DefaultArgs args);
}

/// <summary>Lets a player leave the tutorial out.</summary>
[Routes("local.cheatsHandler")]
public interface ITutorialSkip
{
    [Panics] Task<DefaultAnswer> CompleteTutorial(DefaultArgs args);
}
