/*
 * Keeps small named secrets in the store that the operating system offers its user. OfThisSystem
 * picks the vault for the running system and wraps it in Careful, which turns a missing native
 * library or function into the same refusal as an empty store. KeyStore asks Find first and calls
 * Keep when that brought no key, on a background task, because the native calls may block while
 * the user is asked to unlock the store. The vaults pass secrets as UTF-8 and copy a found one
 * into a managed string before they release the native buffer.
 */
using System.Runtime.InteropServices;
using System.Text;

namespace Orvane.Engine;

/// <summary>A store of the system for small secrets that nobody but this user can open.</summary>
public interface IKeyVault
{
    /// <returns>None when it holds none of that name, or stays closed.</returns>
    string? Find(string name);

    /// <returns>Whether it took the secret.</returns>
    bool Keep(string name, string secret);
}

/// <summary>The key stores of the systems that the game runs on.</summary>
internal static class KeyVaults
{
    public static IKeyVault OfThisSystem()
    {
        // The cast on the last branch gives the whole choice the type IKeyVault. A system that is
        // neither Windows nor macOS gets the secret service, whose absence shows at the first call
        // and not here.
        var vault = OperatingSystem.IsWindows() ? new WindowsVault() : OperatingSystem.IsMacOS() ? new MacVault() : (IKeyVault)new SecretService();
        return new Careful(vault);
    }

    /// <summary>On many machines a part of the way is missing: a library, or the service behind it.</summary>
    private sealed class Careful(IKeyVault vault) : IKeyVault
    {
        /// <summary>
        /// Once set it stays set, so later calls skip the native side and the log line is written
        /// once for this wrapper.
        /// </summary>
        private bool isMissing;

        public string? Find(string name) => Try(() => vault.Find(name));

        public bool Keep(string name, string secret) => Try(() => vault.Keep(name, secret));

        /// <summary>
        /// The default is null for Find and false for Keep, just what the interface uses for a
        /// refusal. Native imports are bound at their first call, so a missing library surfaces
        /// inside use. Other exceptions pass through to the caller.
        /// </summary>
        private T? Try<T>(Func<T> use)
        {
            if (isMissing) return default;

            try
            {
                return use();
            }
            catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
            {
                Log.Info("This system has no key store, so the game remembers no password.");
                isMissing = true;
                return default;
            }
        }
    }
}

/// <summary>The secret service of Linux desktops.</summary>
internal sealed unsafe partial class SecretService : IKeyVault
{
    private const string Secrets = "libsecret-1.so.0";
    private const string Lists = "libglib-2.0.so.0";
    /// <summary>
    /// The size of libsecret's SecretSchema with 8-byte pointers: 16 for name, flags and padding,
    /// 32 attributes of 16 bytes, and 64 reserved, so 16 + 512 + 64 = 592. The first attribute
    /// therefore starts at 16.
    /// </summary>
    private const int SchemaSize = 592;
    private const int FirstAttribute = 16;

    public string? Find(string name)
    {
        using var question = new Question(name);
        // The last 0 passes no place for an error, so a failed lookup returns 0 just as an absent
        // entry does.
        var found = secret_password_lookupv_sync(question.Schema, question.Attributes, 0, 0);
        if (found == 0) return null;

        var secret = Marshal.PtrToStringUTF8(found);
        secret_password_free(found);
        return secret;
    }

    public bool Keep(string name, string secret)
    {
        using var question = new Question(name);
        // The null collection means the user's default one. An entry with the same attributes is
        // replaced.
        return secret_password_storev_sync(question.Schema, question.Attributes, null, "Orvane", secret, 0, 0) != 0;
    }

    [LibraryImport(Secrets)]
    private static partial nint secret_password_lookupv_sync(nint schema, nint attributes, nint cancellable, nint error);

    [LibraryImport(Secrets, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int secret_password_storev_sync(nint schema, nint attributes, string? collection, string label, string password, nint cancellable, nint error);

    [LibraryImport(Secrets)]
    private static partial void secret_password_free(nint password);

    [LibraryImport(Lists)]
    private static partial nint g_hash_table_new(nint hash, nint equal);

    [LibraryImport(Lists)]
    private static partial int g_hash_table_insert(nint table, nint key, nint value);

    [LibraryImport(Lists)]
    private static partial void g_hash_table_unref(nint table);

    /// <summary>What the service goes by: entries of the kind "Orvane" with one attribute, "name".</summary>
    private sealed class Question : IDisposable
    {
        /// <summary>
        /// The schema and the table hold bare pointers to these three strings, so they must live
        /// until Dispose.
        /// </summary>
        private readonly nint kind = Marshal.StringToCoTaskMemUTF8("Orvane");
        private readonly nint attribute = Marshal.StringToCoTaskMemUTF8("name");
        private readonly nint value;

        public Question(string name)
        {
            value = Marshal.StringToCoTaskMemUTF8(name);
            // The zeros carry meaning: no flags, an attribute of type string, and a null name
            // after the first attribute, which ends the list.
            Schema = (nint)NativeMemory.AllocZeroed(SchemaSize);
            *(nint*)Schema = kind;
            *(nint*)(Schema + FirstAttribute) = attribute;
            // GLib wants the addresses of its hash and compare functions. With these two, keys
            // match by their text; without them, by pointer, and libsecret's own "name" would not
            // be found.
            var lists = NativeLibrary.Load(Lists);
            Attributes = g_hash_table_new(NativeLibrary.GetExport(lists, "g_str_hash"), NativeLibrary.GetExport(lists, "g_str_equal"));
            _ = g_hash_table_insert(Attributes, attribute, value);
        }

        public nint Schema { get; }

        public nint Attributes { get; }

        public void Dispose()
        {
            // The table goes before the strings its entry points at. It was made without destroy
            // functions, so it frees neither key nor value.
            g_hash_table_unref(Attributes);
            NativeMemory.Free((void*)Schema);
            Marshal.FreeCoTaskMem(kind);
            Marshal.FreeCoTaskMem(attribute);
            Marshal.FreeCoTaskMem(value);
        }
    }
}

/// <summary>The credentials that Windows keeps for a user.</summary>
internal sealed unsafe partial class WindowsVault : IKeyVault
{
    private const string Library = "advapi32.dll";
    private const int Generic = 1;
    private const int ForThisMachine = 2;

    /// <summary>
    /// Mirrors the native CREDENTIALW, so order and types of the fields must not change. In a
    /// 64-bit process BlobSize lies at 32 and Blob, after 4 bytes of padding, at 40.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Credential
    {
        public int Flags;
        public int Type;
        public nint TargetName;
        public nint Comment;
        public long LastWritten;
        public int BlobSize;
        public byte* Blob;
        public int Persist;
        public int AttributeCount;
        public nint Attributes;
        public nint TargetAlias;
        public nint UserName;
    }

    public string? Find(string name)
    {
        if (CredReadW(name, Generic, 0, out var found) == 0) return null;

        // The blob has no terminating zero; BlobSize gives its length in bytes.
        var secret = Encoding.UTF8.GetString(found->Blob, found->BlobSize);
        CredFree(found);
        return secret;
    }

    public bool Keep(string name, string secret)
    {
        var bytes = Encoding.UTF8.GetBytes(secret);
        // The pins need to last only for the call, as Windows copies the credential. A .NET string
        // ends in a zero character, so its pointer serves as a native wide string. An existing
        // credential of this name is overwritten.
        fixed (byte* blob = bytes)
        fixed (char* target = name)
        {
            var credential = new Credential { Type = Generic, TargetName = (nint)target, BlobSize = bytes.Length, Blob = blob, Persist = ForThisMachine, UserName = (nint)target };
            return CredWriteW(&credential, 0) != 0;
        }
    }

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf16)]
    private static partial int CredReadW(string target, int type, int flags, out Credential* credential);

    [LibraryImport(Library)]
    private static partial int CredWriteW(Credential* credential, int flags);

    [LibraryImport(Library)]
    private static partial void CredFree(Credential* credential);
}

/// <summary>The user's keychain on a Mac.</summary>
internal sealed unsafe partial class MacVault : IKeyVault
{
    private const string Library = "/System/Library/Frameworks/Security.framework/Security";

    public string? Find(string name)
    {
        var service = Encoding.UTF8.GetBytes(name);
        // The name serves as both service and account, and Keep must use the same pair. Lengths
        // count bytes, since the arrays have no terminator. Any status but 0 reads as not found.
        if (SecKeychainFindGenericPassword(0, service.Length, service, service.Length, service, out var length, out var data, 0) != 0) return null;

        var secret = Encoding.UTF8.GetString((byte*)data, length);
        _ = SecKeychainItemFreeContent(0, data);
        return secret;
    }

    public bool Keep(string name, string secret)
    {
        var (service, bytes) = (Encoding.UTF8.GetBytes(name), Encoding.UTF8.GetBytes(secret));
        // This call only adds: if the keychain already has an item for this service and account,
        // it reports a duplicate and Keep returns false, whereas the Windows vault replaces the
        // old secret.
        return SecKeychainAddGenericPassword(0, service.Length, service, service.Length, service, bytes.Length, bytes, 0) == 0;
    }

    [LibraryImport(Library)]
    private static partial int SecKeychainFindGenericPassword(nint keychain, int serviceLength, byte[] service, int accountLength, byte[] account, out int length, out nint data, nint item);

    [LibraryImport(Library)]
    private static partial int SecKeychainAddGenericPassword(nint keychain, int serviceLength, byte[] service, int accountLength, byte[] account, int length, byte[] data, nint item);

    [LibraryImport(Library)]
    private static partial int SecKeychainItemFreeContent(nint attributes, nint data);
}
