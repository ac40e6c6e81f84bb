using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Shows burning ground to players for as long as it burns.</summary>
[Shows<BombFireAreaController>]
public sealed partial class BombFireAreaRendererController : BaseRendererController<BombFireAreaRenderer>, IGameFixedUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }

    private BombFireAreaController _area = null!;
    private bool _ended;

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    public void FixedUpdateLoop()
    {
        if (!Renderer.Exists() && !_ended && Tick >= _area.StartTick && Tick < _area.EndTick)
        {
            Renderer = Core.SceneObjectFactory.Instantiate<BombFireAreaRenderer>(_area.RendererTemplate);
            Renderer.Setup(_area.Properties.Radius, _area.CollisionMask);
            Sound(SoundType.LavaBombFireAreaStart);
        }

        if (_ended || Tick < _area.EndTick)
            return;

        _ended = true;
        if (!Renderer.Exists())
            return;

        Renderer.Stop();
        Sound(SoundType.LavaBombFireAreaStop);
    }

    protected override void AwakeCallback()
    {
        _area = GetComponent<BombFireAreaController>()!;
        _area.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
    }

    private void Sound(SoundType type) => AttackSound.Play(_area.GetOwnerId(), SkillCategory.Bomb, type, SceneObject);
}
