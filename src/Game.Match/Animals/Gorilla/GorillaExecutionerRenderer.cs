using System.Numerics;

namespace Game.Match.Animals;

/// <summary>The executioner takes his place in the middle of a menu, and is always heard as he comes.</summary>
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
