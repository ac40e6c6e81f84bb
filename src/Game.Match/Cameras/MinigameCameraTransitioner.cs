/*
 * Moves the camera from where it stands on enabling to the gameplay camera's resting position,
 * under a fading still of the old view. OnEnable takes the position lock, records the start and
 * attaches the commands; a routine detaches the blur after one frame, so its texture keeps that
 * picture. LateUpdate derives position, scale and opacity from the same share of Duration. At the
 * end it releases the lock and disables the component, which detaches the remaining commands.
 */
using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Cameras;

/// <summary>Blends from a blurred picture of the camera's old view to the live one, while the camera moves to the player.</summary>
public sealed partial class MinigameCameraTransitioner : Behaviour
{
    [Dependency] private partial Screen Screen { get; }
    [Dependency] private partial RenderSystem Rendering { get; }

    private const int BlurRounds = 2;

    private static readonly int Alpha = ShaderProperty.ToId("_Alpha");
    private static readonly int Frame = ShaderProperty.ToId("_Frame");

    private readonly CommandList _blurCommands = new();
    private readonly CommandList _blendCommands = new();
    private GameplayCameraController _gameplayCamera = null!;
    private Camera _camera = null!;
    private Material? _blend;
    private RenderTexture? _blurTexture;
    private RenderTexture? _spare;
    private Vector3 _initialPosition;
    private Vector2 _pivot;
    private float _initialDistance;
    private float _time;

    /// <summary>Duration in seconds.</summary>
    [Field] public float Duration { get; set; } = 0.001f;

    protected override void Awake() => (_gameplayCamera, _camera) = (GetComponent<GameplayCameraController>()!, GetComponent<Camera>()!);

    protected override void OnEnable()
    {
        _time = 0;
        _gameplayCamera.PositionUpdateLock = true;
        _initialPosition = Transform.Position;
        // Measured before the camera moves, as this is the point around which the old picture is
        // scaled.
        _pivot = _camera.WorldToViewportPoint(_gameplayCamera.PlayerPosition).AsVector2();
        _initialDistance = DistanceToPlayer();

        // If a loading screen covered the old view, there is nothing to blend from.
        if (Rendering.IsCovered)
            return;

        MakeCommands();
        StartRoutine(TakeOnePicture());
    }

    protected override void OnDisable()
    {
        _camera.CommandsAfterPicture.Remove(_blurCommands);
        _camera.CommandsAfterPicture.Remove(_blendCommands);
        (_blurTexture, _spare) = (null, null);
    }

    protected override void LateUpdate()
    {
        _time += Runtime.Current.Time.Delta;
        var share = Math.Clamp(_time / MathF.Max(Duration, 0.0001f), 0, 1);
        Transform.Position = Vector3.Lerp(_initialPosition, _gameplayCamera.CalculateFinalPosition(), Soften(share)) + _gameplayCamera.ShakeScreenVector;
        if (share >= 1)
        {
            // Releasing the lock restarts the gameplay camera's interpolation from the current
            // position, so the last position must be set before this.
            _gameplayCamera.PositionUpdateLock = false;
            Enabled = false;
            return;
        }

        if (!_blurTexture.Exists())
            return;

        // The old picture is scaled in step with the live one.
        var scale = DistanceToPlayer() / _initialDistance;
        // Keeps the pivot in place, since pivot * scale + offset equals pivot: scale 0.5 and pivot
        // 0.5 give the offset 0.25, and 0.25 + 0.25 is 0.5 again.
        var offset = _pivot * (1 - scale);
        // Squaring the share holds the old picture longer: halfway through, the value is still
        // Soften(0.75), about 0.84.
        _blend!.SetFloat(Alpha, Soften(1 - share * share));
        _blend.SetVector(Frame, new Vector4(scale, scale, offset.X, offset.Y));
    }

    private static float Soften(float share) => share * share * (3 - 2 * share);

    /// <summary>
    /// Depth along the view direction, not straight distance, because size in perspective depends
    /// on depth. The lower bound keeps the division by the initial distance valid.
    /// </summary>
    private float DistanceToPlayer() => MathF.Max(0.0001f, Vector3.Dot(_gameplayCamera.PlayerPosition - Transform.Position, Transform.Forward));

    private void MakeCommands()
    {
        var (width, height) = (Math.Max(1, (int)Screen.Size.X / 2), Math.Max(1, (int)Screen.Size.Y / 2));
        _blurTexture = new RenderTexture(width, height, depthBits: 0) { Name = "Blur texture" };
        _spare = new RenderTexture(width, height, depthBits: 0) { Name = "Blur texture, half done" };
        _blurCommands.Reset();
        for (var round = 1; round <= BlurRounds; round++)
        {
            // Each round blurs horizontally into the spare texture, then vertically back. The
            // second round starts from the first one's result and doubles the step, from 1.5 to 3
            // texels.
            _blurCommands.Blit(round == 1 ? null : _blurTexture, _spare, CreateBlur(new Vector4(round * 1.5f / width, 0, 0, 0)));
            _blurCommands.Blit(_spare, _blurTexture, CreateBlur(new Vector4(0, round * 1.5f / height, 0, 0)));
        }

        _blend = new Material("FullScreenImageBlend");
        _blend.SetFloat(Alpha, 1);
        _blend.SetVector(Frame, new Vector4(1, 1, 0, 0));
        _blendCommands.Reset();
        _blendCommands.Blit(_blurTexture, null, _blend);
        _camera.CommandsAfterPicture.Add(_blurCommands);
        _camera.CommandsAfterPicture.Add(_blendCommands);
    }

    private static Material CreateBlur(Vector4 step)
    {
        var blur = new Material("BlurCamera");
        blur.SetVector("_Offsets", step);
        return blur;
    }

    private IEnumerable<Wait> TakeOnePicture()
    {
        yield return Wait.EndOfFrame;
        _camera.CommandsAfterPicture.Remove(_blurCommands);
    }
}
