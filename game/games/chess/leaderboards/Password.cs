using System.Buffers.Text;
using System.Security.Cryptography;

namespace Parlour.Chess;

/// <summary>
/// What proves a password without telling it: a random salt and a value that takes long to compute from both. It goes into an
/// address, so it is written in letters that may stand there. Call this off the game's thread.
/// </summary>
public static class Password
{
    const int SaltLength = 16, ValueLength = 32, Rounds = 600_000;

    public static string Seal(string password) => Seal(password, RandomNumberGenerator.GetBytes(SaltLength));

    /// <summary>The password is the one that was sealed. A text that is no seal fits none.</summary>
    public static bool Fits(string password, string seal)
    {
        if (!Base64Url.IsValid(seal) || Base64Url.DecodeFromChars(seal) is not { Length: SaltLength + ValueLength } bytes)
            return false;
        return CryptographicOperations.FixedTimeEquals(bytes, Base64Url.DecodeFromChars(Seal(password, bytes[..SaltLength])));
    }

    static string Seal(string password, byte[] salt) => Base64Url.EncodeToString(
        [.. salt, .. Rfc2898DeriveBytes.Pbkdf2(password, salt, Rounds, HashAlgorithmName.SHA256, ValueLength)]);
}
