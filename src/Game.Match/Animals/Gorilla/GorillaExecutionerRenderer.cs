using System.Numerics;

namespace Game.Match.Animals;

/// <summary>Shows the executioner skin, which stands in the middle of menus and always plays its entrance sound.</summary>
public sealed partial class GorillaExecutionerRenderer : GorillaRenderer
{
    public override void PlayCharStore(bool disableRandomSound)
    {
        if (ReactsByItself || !CharAnimator.Exists())
            return;

        CharAnimator.Transform.LocalPosition = Vector3.Zero;
        base.PlayCharStore(disableRandomSound: false);
    }

    public override void StopCharStore()
    {
        if (CharAnimator.Exists())
            CharAnimator.Transform.LocalPosition = Vector3.Zero;

        base.StopCharStore();
    }
}
