using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Engine;

public static class Existence
{
    /// <summary>Whether an object is neither null nor destroyed; works behind interfaces too.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool Exists<T>([NotNullWhen(true)] this T? subject) where T : class =>
        subject switch
        {
            null => false,
            EngineObject engineObject => !engineObject.IsDestroyed,
            _ => true,
        };
}
