/*
 * Feeds an EggLandmineRenderer with the state of its nest. AwakeCallback finds the nest and leaves
 * initialization to its start handler, and OnInitialized creates the renderer. UpdateLoop then
 * passes on level, side, radius and size, while OnActivate and OnDied start the closing animations
 * when the nest is triggered or expires.
 */
using System.Numerics;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Shows a nest: always to the owner's team, and to enemies while they can see it.</summary>
[Shows<EggLandmineControllerBase>]
public sealed partial class EggLandmineRendererController : BaseRendererController<EggLandmineRenderer>, IEggLandmineObserver, IGameUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }

    private EggLandmineControllerBase _nest = null!;
    private VisibilityController? _visibility;
    /// <summary>
    /// Eggs already handed to the renderer. It starts at 0, so the first egg also goes through
    /// Upgrade.
    /// </summary>
    private int _currentLevel;

    public void UpdateLoop()
    {
        if (!Renderer.Exists())
            return;

        // Adds one egg per update: a nest first seen at level 3 needs three updates to catch up.
        if (_currentLevel < _nest.Level)
        {
            var owner = Network.GameNetworkHelper.GetObjectFromNetIdValue(_nest.GetOwnerId());
            // Without an owner object the offset is zero, and the egg drops straight down onto the
            // nest.
            Renderer.Upgrade(++_currentLevel, owner.Exists() ? owner.Transform.Position - Transform.Position : Vector3.Zero);
        }

        var viewer = MainPlayer.Behaviour;
        if (!viewer.Exists())
            return;

        var isLocal = viewer.NetId == _nest.GetOwnerId();
        var isAlly = isLocal || Core.RefereeHolder.IsSameTeam(viewer.NetId, _nest.GetOwnerId(), strongOnly: false);
        Renderer.Show(isLocal, isAlly, _nest.IsInsideBuilding, _nest.TriggerRadius, _nest.GetShrinkScale());
        // A nest without a VisibilityController is shown to everyone. Show skips hidden nests, so
        // one that reappears here is refreshed in the next update.
        Renderer.SetVisible(isAlly || !_visibility.Exists() || MainPlayer.VisibilityHolder.CanSee(_visibility));
    }

    public void OnActivate(bool isAlly)
    {
        GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Special, SkillSubCategory.EggLandmineSpecial).GetSoundEvent(SoundType.SkillActivate).Play(SceneObject);
        if (Renderer.Exists())
            Renderer.PlayAnimation(isAlly);
    }

    public void OnDied()
    {
        if (Renderer.Exists())
            Renderer.PlayShrink();
    }

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    protected override void AwakeCallback()
    {
        _nest = GetComponent<EggLandmineControllerBase>()!;
        _visibility = GetComponent<VisibilityController>();
        _nest.AddStartHandler(Initialize);
    }

    protected override void OnInitialized() => Renderer = DynamicSkinController.Dress<EggLandmineRenderer>(SceneObject, Core.SceneObjectFactory);
}
