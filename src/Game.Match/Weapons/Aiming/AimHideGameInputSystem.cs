using Game.Match.Input;

namespace Game.Match.Weapons;

/// <summary>Lets a character look ahead again after its player aimed.</summary>
public class AimHideGameInputSystem(SceneObject playerSceneObject, uint playerNetId) : GameInputSystem(playerSceneObject, playerNetId)
{
    public override bool RunOnClientExecutor => true;

    public override void ExecuteLogic()
    {
        if (IsServer)
            StopAimRotation();
    }

    public override void ExecutePosNotify() => StopAimRotation();

    protected void StopAimRotation()
    {
        foreach (var aimed in _sceneObject.GetComponents<IAimWeapon>())
            aimed.StopAimRotation();
    }
}
