namespace Game.Match.Input;

/// <summary>Stands for an input of an unknown kind: refused wherever it is checked, without effect wherever it runs.</summary>
public sealed class GameNullInputSystem(SceneObject playerSceneObject, uint playerNetId) : GameInputSystem(playerSceneObject, playerNetId)
{
    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return false;
    }
}
