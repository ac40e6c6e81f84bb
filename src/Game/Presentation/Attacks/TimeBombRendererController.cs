/*
 * Ties a bomb of the match to its TimeBombRenderer: created in OnInitialized, told of the
 * explosion, and destroyed in DestroyRenderer.
 */
using Engine;
using Game.Match.Attacks;
using Game.Match.Core;

namespace Game.Presentation.Attacks;

/// <summary>Shows a thrown bomb to players.</summary>
public sealed class TimeBombRendererController : BaseRendererController<TimeBombRenderer>, ITimeBomb
{
    private TimeBombInflictDamageController _bomb = null!;

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    /// <summary>
    /// The explosion may come while no renderer exists, and is then not shown.
    /// </summary>
    public void OnExplode()
    {
        if (Renderer.Exists())
            Renderer.Explode();
    }

    protected override void AwakeCallback()
    {
        _bomb = GetComponent<TimeBombInflictDamageController>()!;
        // Initialization waits for the bomb's start handler, because OnInitialized reads the
        // bomb's properties.
        _bomb.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        Renderer = GameCore.Instance!.SceneObjectFactory.Instantiate<TimeBombRenderer>();
        Renderer.Setup(_bomb.TimeBombProperties);
    }
}
