using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Shows a trap of quills: to its team always, to enemies before it is active and once it is triggered.</summary>
[Shows<QuillTrapController>]
public sealed partial class QuillTrapRendererController : BaseRendererController<QuillTrapRenderer>, IGameUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }

    private QuillTrapController _trap = null!;
    private QuillTrapState _shownState;

    /// <summary>Whether the tips were left for the viewer's side; null until the trap is active. A player who watches others may turn to the other side.</summary>
    private bool? _showsTips;

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    public void UpdateLoop()
    {
        var viewer = MainPlayer.Behaviour;
        if (!Renderer.Exists() || !viewer.Exists())
            return;

        var isLocal = viewer.NetId == _trap.GetOwnerId();
        var isAlly = isLocal || Core.RefereeHolder.IsSameTeam(viewer.NetId, _trap.GetOwnerId(), strongOnly: false);
        if (_shownState != _trap.State)
            Show(_shownState = _trap.State);

        if (_showsTips != isAlly && _shownState == QuillTrapState.Deployed && Tick >= _trap.ArmingTick)
        {
            _showsTips = isAlly;
            Renderer.Hide(isAlly);
        }

        Renderer.ShowBorder(_trap.Size, isLocal, isAlly);
    }

    protected override void AwakeCallback()
    {
        _trap = GetComponent<QuillTrapController>()!;
        _trap.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        Renderer = DynamicSkinController.Dress<QuillTrapRenderer>(SceneObject, Core.SceneObjectFactory);
        Renderer!.Deploy(_trap.Size, isNew: Tick < _trap.ArmingTick && _trap.State == QuillTrapState.Deployed);
    }

    private void Show(QuillTrapState state)
    {
        if (state == QuillTrapState.TimedOut)
        {
            Renderer!.Wither();
            return;
        }

        Renderer!.Activate();
        GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Special, SkillSubCategory.QuillTrap).GetSoundEvent(SoundType.SkillActivate).Play(SceneObject);
    }
}
