using System.Numerics;
using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Special of the salamander: it lays a nest, or adds an egg to one of its nests nearby.</summary>
public sealed partial class EggLandmineSkillController : GameNetworkBehaviour, IActiveSkill
{
    [Dependency] private static partial GameCore Core { get; }

    private readonly List<EggLandmineControllerBase> _nests = [];

    public void ServerExecute(SkillProfile skill, SpecialGameInputSystem activeInput)
    {
        if (!ServerOnly())
            return;

        var data = skill.SkillData;
        if (FindNest(data.Get<float>(NetworkDataType.Range)) is var nest && nest.Exists())
        {
            nest.Upgrade();
            nest.ResetEggTimer();
            return;
        }

        nest = GetComponent<IEggCustomTemplateProvider>() is { Enabled: true } other ? other.GetEgg() : Core.SceneObjectFactory.Instantiate<EggLandmineController>();
        nest.Transform.Position = Transform.Position;
        nest.Setup(data.Get<float>(NetworkDataType.Duration), NetId, data.Get<short>(NetworkDataType.Damage), data.Get<short>(NetworkDataType.Heal));
        ServerSpawnController.SpawnObject(nest.SceneObject);
        _nests.Add(nest);
    }

    public void ClientExecute(SkillProfile skill, SpecialGameInputSystem activeInput) => SceneObject.StartSpecial(new SpecialProperties("EggLandmineSpecial"));

    /// <summary>Returns the nearest of the player's own nests within a radius.</summary>
    private EggLandmineControllerBase? FindNest(float radius)
    {
        // The object of an old nest may be another salamander's nest by now.
        _nests.RemoveAll(nest => !nest.Exists() || nest.GetOwnerId() != NetId || !nest.CanUpgrade());
        EggLandmineControllerBase? nearest = null;
        foreach (var nest in _nests)
        {
            var distance = Vector3.Distance(nest.Transform.Position, Transform.Position);
            if (distance <= radius)
                (nearest, radius) = (nest, distance);
        }

        return nearest;
    }
}
