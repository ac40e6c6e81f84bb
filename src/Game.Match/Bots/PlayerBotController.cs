using System.Numerics;
using Game.Match.Simulation;
using Protos;

namespace Game.Match.Bots;

/// <summary>Plays a character in place of a player.</summary>
public abstract partial class PlayerBotController : GameBehaviour
{
    protected BotProfileConfig Config { get; private set; } = new();

    protected BotStrategy Strategy { get; private set; }

    /// <summary>Where first weapons can lie.</summary>
    public IReadOnlyList<Vector3> PossibleDroppablePositions { get; private set; } = [];

    public virtual void Setup(BotProfileConfig config, BotStrategy strategy, IReadOnlyList<Vector3> droppableTargetPositions) =>
        (Config, Strategy, PossibleDroppablePositions) = (config, strategy, droppableTargetPositions);

    /// <summary>The match is over.</summary>
    public virtual void OnMatchFinished() => Enabled = false;
}
