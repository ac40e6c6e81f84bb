/*
 * Offers the zoom attribute as additional field of view, and has the main camera, if there is one,
 * refresh its view when the item starts on a client.
 */
using Game.Match.Cameras;

namespace Game.Match.Items;

/// <summary>Lets its wearer see more of the arena.</summary>
[ItemAttr(Zoom)]
public sealed partial class ItemBonusFovController : BaseItemController, IFovAmplifier
{
    private const string Zoom = "view_zoom_out";

    public float AdditionalFovPercentage => Get(Zoom);

    protected override void StartClientCallback()
    {
        if (GameplayCameraController.Main is var camera && camera.Exists())
            camera.RefreshAdditionalFov();
    }
}
