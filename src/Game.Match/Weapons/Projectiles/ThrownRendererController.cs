/*
 * Lets subclasses show a delayed attack through a pooled ThrownRenderer. They call Show to start
 * the flight, OnExplode turns it into the impact, and DestroyRenderer returns the renderer under
 * the template name that Show stored.
 */
using System.Numerics;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Shows an attack that hits a place after a delay.</summary>
[Reusable]
public abstract partial class ThrownRendererController : BaseRendererController<ThrownRenderer>, ITimeBomb
{
    [Dependency] protected partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }

    private string _template = "";

    protected abstract bool IsUnique { get; }

    /// <summary>Seconds for which the impact lasts.</summary>
    protected virtual float SecondsOfStrike => 0;

    public override void DestroyRenderer()
    {
        Core.SceneObjectFactory.Destroy(_template, Renderer);
        Renderer = null;
    }

    public virtual void OnExplode()
    {
        if (Renderer.Exists())
            Renderer.Strike(IsUnique, SecondsOfStrike);
    }

    /// <summary>
    /// Called by ThrownRenderer at each touchdown, with hop numbers from 0. Subclasses override it
    /// to react to a bounce.
    /// </summary>
    public virtual void OnBounce(int number, bool isOnWater)
    {
    }

    /// <inheritdoc cref="ThrownRenderer.Setup"/>
    protected void Show(string template, uint ownerNetId, Vector2 origin, Vector2 target, Vector2 center, float radius, int spawnTick, int impactTick, int damage, int obstacles = 0)
    {
        var viewer = MainPlayer.Behaviour;
        _template = template;
        Renderer = Core.SceneObjectFactory.Instantiate<ThrownRenderer>(template);
        // Without a local player the attack counts as hostile, and the ground hint is painted
        // accordingly.
        var isFriendly = viewer.Exists() && Core.RefereeHolder.IsSameTeam(ownerNetId, viewer.NetId, strongOnly: false);
        Renderer.Setup(origin, target, center, radius, spawnTick, impactTick, damage, isFriendly, obstacles);
    }
}
