using System.Numerics;

namespace Engine.Rendering;

public sealed partial class Camera
{
    private Matrix4x4? _ownProjection;
    private Matrix4x4? _ownCulling;
    private float? _ownAspect;

    public bool Orthographic
    {
        get => _orthographic;
        set => _orthographic = value;
    }

    /// <summary>Half the height of an orthographic view, in world units.</summary>
    public float OrthographicSize
    {
        get => _orthographicSize;
        set => _orthographicSize = value;
    }

    /// <summary>The vertical field of view of a perspective camera, in degrees.</summary>
    public float FieldOfView
    {
        get => _fieldOfView;
        set => _fieldOfView = value;
    }

    public float NearClip
    {
        get => _nearClip;
        set => _nearClip = value;
    }

    public float FarClip
    {
        get => _farClip;
        set => _farClip = value;
    }

    /// <summary>Width divided by height of the view; taken from the target unless set.</summary>
    public float Aspect
    {
        get => _ownAspect ?? PixelWidth / (float)PixelHeight;
        set => _ownAspect = value;
    }

    /// <summary>The matrix from the world to the camera's space, where Z points away from the camera.</summary>
    public Matrix4x4 WorldToCamera =>
        Matrix4x4.CreateLookToLeftHanded(Transform.Position, Transform.Forward, Transform.Up);

    /// <summary>
    /// The matrix from the camera's space to clip space, with a depth from 0 to 1. A matrix that is set replaces the one computed from the
    /// settings.
    /// </summary>
    public Matrix4x4 Projection
    {
        get => _ownProjection ?? LensProjection(_fieldOfView);
        set => _ownProjection = value;
    }

    public Matrix4x4 ViewProjection => WorldToCamera * Projection;

    /// <summary>The matrix whose frustum decides which objects are drawn; the camera's own view unless set.</summary>
    public Matrix4x4 CullingMatrix
    {
        get => _ownCulling ?? ViewProjection;
        set => _ownCulling = value;
    }

    /// <summary>The camera's projection with another vertical field of view, in degrees.</summary>
    public Matrix4x4 LensProjection(float fieldOfView) => _orthographic
        ? Matrix4x4.CreateOrthographicLeftHanded(_orthographicSize * 2 * Aspect, _orthographicSize * 2, _nearClip, _farClip)
        : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(fieldOfView * (MathF.PI / 180), Aspect, _nearClip, _farClip);

    /// <summary>
    /// The camera's projection with its near plane replaced by a plane of the camera's space; nothing behind that plane is drawn.
    /// </summary>
    public Matrix4x4 ObliqueProjection(Plane plane)
    {
        var projection = LensProjection(_fieldOfView);
        if (!Matrix4x4.Invert(projection, out var inverse))
            return projection;

        var clip = new Vector4(plane.Normal, plane.D);
        var corner = Vector4.Transform(new Vector4(Sign(clip.X), Sign(clip.Y), 1, 1), inverse);
        // Scaled so that the far plane still contains the frustum's corner that is farthest from the new near plane.
        clip /= Vector4.Dot(clip, corner);
        projection.M13 = clip.X;
        projection.M23 = clip.Y;
        projection.M33 = clip.Z;
        projection.M43 = clip.W;
        return projection;
    }

    /// <summary>Pixels from the lower left corner; Z is the distance along the view direction.</summary>
    public Vector3 WorldToScreenPoint(Vector3 world)
    {
        var point = WorldToViewportPoint(world);
        var size = TargetSize;
        return new Vector3((Viewport.X + point.X * Viewport.Z) * size.X, (Viewport.Y + point.Y * Viewport.W) * size.Y, point.Z);
    }

    /// <summary>
    /// Converts a position to shares of the view, from 0 to 1 from the lower left corner; Z is the distance along the view direction.
    /// </summary>
    public Vector3 WorldToViewportPoint(Vector3 world)
    {
        var view = Vector3.Transform(world, WorldToCamera);
        var clip = Vector4.Transform(new Vector4(view, 1), Projection);
        var w = clip.W == 0 ? 1e-6f : clip.W;
        return new Vector3(clip.X / w * 0.5f + 0.5f, clip.Y / w * 0.5f + 0.5f, view.Z);
    }

    public Vector3 ScreenToWorldPoint(Vector3 screen) => ViewportToWorldPoint(ScreenToViewport(screen));

    public Vector3 ViewportToWorldPoint(Vector3 viewport)
    {
        var ray = ViewportPointToRay(new Vector2(viewport.X, viewport.Y));
        var along = Vector3.Dot(ray.Direction, Transform.Forward);
        var start = Vector3.Dot(ray.Origin - Transform.Position, Transform.Forward);
        return ray.Origin + ray.Direction * ((viewport.Z - start) / along);
    }

    public Ray ScreenPointToRay(Vector2 screen)
    {
        var viewport = ScreenToViewport(new Vector3(screen, 0));
        return ViewportPointToRay(new Vector2(viewport.X, viewport.Y));
    }

    /// <summary>The ray from the near plane through a point of the view, given from 0 to 1.</summary>
    public Ray ViewportPointToRay(Vector2 viewport)
    {
        if (!Matrix4x4.Invert(ViewProjection, out var inverse))
            return new Ray(Transform.Position, Transform.Forward);

        var near = Unproject(viewport, 0, inverse);
        return new Ray(near, Vector3.Normalize(Unproject(viewport, 1, inverse) - near));
    }

    private Vector3 ScreenToViewport(Vector3 screen)
    {
        var size = TargetSize;
        return new Vector3((screen.X / size.X - Viewport.X) / Viewport.Z, (screen.Y / size.Y - Viewport.Y) / Viewport.W, screen.Z);
    }

    private static Vector3 Unproject(Vector2 viewport, float depth, in Matrix4x4 inverse)
    {
        var point = Vector4.Transform(new Vector4(viewport.X * 2 - 1, viewport.Y * 2 - 1, depth, 1), inverse);
        return point.AsVector3() / point.W;
    }

    private static float Sign(float value) => value < 0 ? -1 : 1;
}
