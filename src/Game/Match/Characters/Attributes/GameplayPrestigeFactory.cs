/*
 * Looks up a title's handicap in the config and hands it to the player object's
 * PrestigeController.
 */
using Engine;
using Game.Foundation;
using Game.Match.Health;
using Game.Metagame.Model;
using Protos;

namespace Game.Match.Characters;

/// <summary>Gives players the handicap that goes with their prestige title.</summary>
public sealed class GameplayPrestigeFactory(MetagamePrestigeConfig prestigeConfig)
{
    public MetagamePrestigeConfig GetPrestigeConfig() => prestigeConfig;

    /// <summary>
    /// A second call sets up the existing controller again.
    /// </summary>
    public void Inject(PrestigeTitle prestigeTitle, SceneObject playerObject) =>
        playerObject.GetOrAddComponent<PrestigeController>().Setup(prestigeConfig.GetHandicapForTitle(prestigeTitle));
}
