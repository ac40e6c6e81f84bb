/*
 * Makes the spawner produce oxpeckers and ties each new bird's mind to the command controller on
 * this hippo before the mind is handed back.
 */
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Spawns the hippo's oxpeckers.</summary>
public sealed partial class OxPeckerSpawnController : MinionSpawnController
{
    protected override NpcEnum Kind => NpcEnum.OxPecker;

    protected override MinionBotController AddMind(SceneObject minion)
    {
        var mind = minion.AddComponent<OxPeckerBotController>();
        mind.SetComponents(GetComponent<OxPeckerCommandController>()!);
        return mind;
    }
}
